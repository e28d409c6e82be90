/*
 * Serves a tiny page from the phone's own files and times a scan on it, from the code to the same
 * text on the page.
 */
import { timedPhone, timeScan } from './timedPhone'

const html = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<input autofocus>
<p></p>
<script src="bare.js"></script>`

/**
 * The box is emptied after Enter, so that the next code isn't appended to the last.
 */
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
  // Both files must be in place before the page is opened.
  for (const [name, text] of Object.entries({ 'bare.html': html, 'bare.js': script }))
    phone.files.set(name, new TextEncoder().encode(text))
  await phone.page.goto(phone.address + '/bare.html')
  return (code) => timeScan(phone, code, code)
}
