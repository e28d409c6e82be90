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
  // A frame or page of another kind keeps no files, and may not even ask.
  if (window !== window.top || !('serviceWorker' in navigator)) return
  const { serviceWorker } = navigator
  const register = serviceWorker.register.bind(serviceWorker)
  const asked = new Promise((resolve) => window.addEventListener('keepfiles', resolve, { once: true }))
  serviceWorker.register = async (...given) => {
    if (serviceWorker.controller) return register(...given)
    void asked.then(() => register(...given))
    // As on a first visit, while they are fetched.
    return { active: null } as ServiceWorkerRegistration
  }
}
