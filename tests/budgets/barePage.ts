import { timedPhone, timeScan } from './timedPhone'

const html = `<!doctype html>
<meta name="viewport" content="width=device-width, initial-scale=1">
<link rel="icon" href="data:,">
<!-- A key lays out nothing but the box, and the browser offers no help with it. -->
<input autofocus inputmode="none" autocomplete="off" spellcheck="false"
  style="position: absolute; top: 50px; width: 200px; height: 24px; contain: strict">
<p></p>
<script>
  const [box, line] = document.querySelectorAll('input, p')
  box.onkeydown = ({ key }) => {
    if (key !== 'Enter') return
    line.textContent = box.value
    box.value = ''
  }
</script>`

/** A page that only shows the scanned text. Gives what times a scan on it; no code may come twice in a row. */
export async function barePage(): Promise<(code: string) => Promise<number>> {
  const phone = await timedPhone()
  phone.files.set('bare.html', new TextEncoder().encode(html))
  await phone.page.goto(phone.address + '/bare.html')
  return (code) => timeScan(phone, code, code)
}
