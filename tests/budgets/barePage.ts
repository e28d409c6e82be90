import { timedPhone, timeScan } from './timedPhone'

const html = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<!-- A key lays out nothing but the box, and the browser offers no help with it. -->
<input autofocus inputmode="none" autocomplete="off" spellcheck="false"
  style="position: absolute; top: 50px; width: 200px; height: 24px; contain: strict; font: 16px system-ui">
<p style="font: 16px system-ui"></p>
<script src="bare.js"></script>`

const script = `
  const [box, line] = document.querySelectorAll('input, p')
  box.onkeydown = ({ key }) => {
    if (key !== 'Enter') return
    line.textContent = box.value
    box.value = ''
  }`

/** A page that only shows the scanned text. Gives what times a scan on it. */
export async function barePage(): Promise<(code: string) => Promise<number>> {
  const phone = await timedPhone()
  for (const [name, text] of Object.entries({ 'bare.html': html, 'bare.js': script }))
    phone.files.set(name, new TextEncoder().encode(text))
  await phone.page.goto(phone.address + '/bare.html')
  return async (code) => {
    // The app's page has been at work just before its scan, too.
    await timeScan(phone, 'before', 'before')
    return timeScan(phone, code, code)
  }
}
