/**
 * What the app's pages may run, load and open. Addresses of pictures and requests stay open, since servers name some of
 * them while the app runs. `docs/deployment.md` hands it on to web servers.
 */
export const contentSecurityPolicy = [
  "default-src 'none'",
  "script-src 'self' 'wasm-unsafe-eval'",
  "style-src 'self'",
  // Markup from servers, such as a mail.
  "style-src-attr 'unsafe-inline'",
  'img-src * data:',
  'connect-src *',
  "media-src 'self'",
  // The customers' site, which shows where an order goes.
  "frame-src 'self'",
  "worker-src 'self'",
  "manifest-src 'self'",
  "base-uri 'none'",
  "form-action 'none'",
  "frame-ancestors 'none'",
].join('; ')
