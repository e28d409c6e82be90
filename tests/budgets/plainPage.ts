import { timedPhone, timeScan } from './timedPhone'

const html = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<input autofocus>
<main></main>
<script src="plain.js"></script>`

const script = `
  const [box, page] = document.querySelectorAll('input, main')
  box.onkeydown = ({ key }) => {
    if (key !== 'Enter') return
    const lines = Array.from({ length: 100 }, () => document.createElement('p'))
    for (const line of lines) line.textContent = box.value
    page.replaceChildren(...lines)
    box.value = ''
  }`

/**
 * A page that shows the scanned text in a hundred lines: about as much as a step of the app, and nothing else. What the
 * browser needs for that grows with a machine as a step does; a page of one line hardly waits for the processor.
 * Gives what times a scan on it.
 */
export async function plainPage(): Promise<(code: string) => Promise<number>> {
  const phone = await timedPhone()
  for (const [name, text] of Object.entries({ 'plain.html': html, 'plain.js': script }))
    phone.files.set(name, new TextEncoder().encode(text))
  await phone.page.goto(phone.address + '/plain.html')
  return (code) => timeScan(phone, code, code)
}
