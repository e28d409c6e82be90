/*
 * Gives the app four version notes with unwelcome markup and checks in the browser what is left of
 * them. Harmless looks and the app's own image have to survive, while form fields, style sheets
 * and foreign addresses must not. The closing tap on the back button belongs to the checks too,
 * since a note that covered the page would catch it.
 */
import { Services } from '@practice/services/services'
import { test } from '@tests/support/browser'
import { cleanedMarkup } from '@tests/support/Phone'

/**
 * Without a scheme the address takes that of the page. The ending .test is reserved, so no real
 * host can answer.
 */
const foreign = '//foreign.test/x'
const overEverything = 'position:fixed;inset:0;z-index:99999;background:red'

/** The phone fails the road when any of these is asked for. */
const loaders = [
  `<img src="${foreign}"><img srcset="${foreign} 1x"><img src="\\\\foreign.test/x">`,
  `<picture><source srcset="${foreign}"><img></picture><video poster="${foreign}" src="${foreign}"></video>`,
  `<table background="${foreign}"><tr><td>x</table><input type="image" src="${foreign}">`,
  `<svg><image href="${foreign}" width="9" height="9"/></svg><iframe src="${foreign}"></iframe>`,
  `<link rel="stylesheet" href="${foreign}"><style>@import "${foreign}"; body { display: none }</style>`,
  ...[
    `background:url(${foreign})`,
    `background-image:\\75rl(${foreign})`,
    `background-image:image-set('${foreign}' 1x)`,
    `--a:'${foreign}';background-image:image-set(var(--a) 1x)`,
    `--a:U\\52L(${foreign});background-image:var(--a)`,
    `background:var(--none,url(${foreign}))`,
    `--a:/*url(&quot;data:*/url(${foreign})/*&quot;)*/;background-image:var(--a)`,
  ].map((style) => `<p style="${style}">x</p>`),
]

test('markup from a server keeps its look, but takes no input, stays in its box and asks no foreign host', async ({
  phone,
  expect,
}) => {
  const { page, address, world } = phone
  // One note each for what may stay, what covers the page or asks for a password, what loads
  // something, and what takes a global name.
  const notes = [
    `<b class="kept" data-row="7" style="color:rgb(0,128,0);background:url(${foreign}) yellow">Tin mới</b>
     <img alt="ours" src="${address}/icon.png"><a href="${foreign}">Xem thêm</a>`,
    `<form action="${foreign}"><div style="${overEverything}">Mật khẩu<input type="password"><button>Gửi</button></div></form>
     <dialog open style="${overEverything}">x</dialog><div class="cover">x</div><p style="margin:-500px;height:900px">x</p>`,
    loaders.join(''),
    `<p id="nativeShell">x</p><img name="nativeShell"><img usemap="#places"><map name="places"></map>`,
  ]
  // Has to be announced before the sign-in, which brings the notes up.
  phone.expectProblem(cleanedMarkup)
  world.use(Services).versionNotes = notes.map((Note, index) => ({ Version: `1.${index}`, Note }))
  await phone.signIn({ module: 'about' })
  await phone.see('Tin mới')
  // The natural width is 0 until an image has loaded, so this waits for the app's own picture to
  // arrive.
  await phone.until(() => page.getByAltText('ours').evaluate((image: HTMLImageElement) => image.naturalWidth))

  const kept = await page.locator('b.kept[data-row="7"]').evaluate((text) => {
    const { color, backgroundColor } = getComputedStyle(text)
    return [color, backgroundColor]
  })
  // The background named a foreign address and yellow in one declaration; the colour has to
  // outlive the address.
  expect(kept).toEqual(['rgb(0, 128, 0)', 'rgb(255, 255, 0)'])
  expect(await page.getByText('Xem thêm').getAttribute('target')).toBe('_blank')
  expect(await page.locator('.markup :is(form, input, button, style, link)').count()).toBe(0)
  // In a plain browser there is no shell, whatever a text calls itself.
  expect(await page.evaluate('typeof nativeShell')).toBe('undefined')
  // Names are not dropped wholesale: an image finds its map by name, so places has to stay. An
  // element called nativeShell, however, would become a property of window and pass for the shell.
  expect(await page.locator('.markup map[name=places]').count()).toBe(1)
  // A tap only gets through when nothing lies over its target, and what is new has been seen.
  await page.evaluate(() => pageClock.endAnimations())
  await page.getByLabel('Quay lại').tap()
  await phone.seeNo('Tin mới')
})
