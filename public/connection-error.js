// The last good settings, as the app keeps them. Without any, the link goes on leading to its start page.
const kept = await caches.match('settings.json', { cacheName: 'settings' })
if (kept) document.querySelector('#refresh').href = (await kept.json()).servers.online
