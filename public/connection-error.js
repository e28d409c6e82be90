const settings = await (await fetch('settings.json')).json()
document.querySelector('#refresh').href = settings.servers.online
