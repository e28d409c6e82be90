import { getRequestListener } from '@hono/node-server'
import type { Hono } from 'hono'
import { createServer } from 'vite'
import { contentSecurityPolicy } from '../practice/deployment/contentSecurityPolicy'
import { withLightPort } from '../practice/saleOrders/lights/lightRoutes'

/** The practice servers inside Vite's own, loaded anew (with a fresh world) when one of their files changes. */
const server = await createServer({
  // Not the port of `npm start`: the app that a browser keeps from there would answer in place of this one.
  server: {
    port: Number(process.env.PORT ?? 5173),
    // Vite writes the style sheets into the page.
    headers: { 'Content-Security-Policy': contentSecurityPolicy.replace('style-src', "style-src 'unsafe-inline'") },
  },
  plugins: [
    {
      name: 'practice servers',
      transformIndexHtml: withLightPort,
      configureServer({ middlewares, ssrLoadModule }) {
        let create: (() => Hono) | undefined
        let backend: Hono
        const listener = getRequestListener((request) => backend.fetch(request))
        middlewares.use(async (request, response, next) => {
          try {
            const practice = (await ssrLoadModule('/practice/backend.ts')) as typeof import('@practice/backend')
            if (create !== practice.createBackend) backend = (create = practice.createBackend)()
            if (!practice.answers(backend, request.url!)) return next()
            await listener(request, response)
          } catch (error) {
            next(error)
          }
        })
      },
    },
  ],
})
await server.listen()
server.printUrls()
