declare global {
  interface WindowEventMap {
    keepfiles: Event
  }
}

/**
 * Runs in the page, before the app. Its files go on the device only once a road asks for it with `keepfiles`: that costs
 * as much as opening the app, and most roads never lose the network.
 */
export function keepFilesLater(): void {
  const { serviceWorker } = navigator
  const register = serviceWorker.register.bind(serviceWorker)
  const asked = new Promise((resolve) => window.addEventListener('keepfiles', resolve, { once: true }))
  serviceWorker.register = async (...given) => {
    if (!serviceWorker.controller) await asked
    return register(...given)
  }
}
