/*
 * Renders the index and the guide pages as HTML. Both page functions put their content into a
 * common frame, and a guide's codes, tables and switches each pass through a small renderer of
 * their own. Plain strings are escaped by `html`, while its own results can be nested without
 * being escaped twice. Class names, element ids and form fields are shared with the copy script
 * and the guide routes, so they have to change together.
 */
import { html } from 'hono/html'
import type { Cell, CodeGroup, Guide, Link, Switch, Table } from './Guide'

const title = 'Máy chủ thực hành'

/** More codes or rows than this are folded away, so that the page can be taken in. */
const longest = 12

export function indexPage(guides: Guide[]) {
  // Families keep the order in which the guides first name them, because the sort is stable. Only
  // "Máy chủ" compares as 1 against 0 and moves to the end.
  const families = [...new Set(guides.map(({ family }) => family))].sort(
    (one, other) => Number(one === 'Máy chủ') - Number(other === 'Máy chủ'),
  )
  return frame(
    title,
    html`<p>
        Mở ứng dụng và đăng nhập bằng ${copyable('1001')}, mật khẩu ${copyable('1')}. Mỗi chức năng dưới đây có hướng
        dẫn và mọi mã cần scan. Không có máy scan: chạm vào mã để chép, dán vào ô đang chờ rồi nhấn Enter.
      </p>
      <p>Để làm lại từ đầu: đợi ứng dụng gửi hết dữ liệu, dừng ${copyable('npm start')}, chạy lại rồi đăng nhập lại.</p>
      ${families.map(
        (family) =>
          html`<h2>${family}</h2>
            ${linkList(guides.filter((guide) => guide.family === family).map(({ id, title }) => ({ text: title, href: `/practice/${id}` })))}`,
      )}`,
  )
}

/**
 * Each guide but `sync` itself ends with a link to the `sync` page.
 */
export function guidePage({ id, title, steps, links, codes = [], tables = [], switches = [] }: Guide) {
  // Splitting at backticks leaves the codes at odd places: "Scan `A1` now" gives "Scan ", "A1", "
  // now", and part 1 becomes a button. Backticks must come in pairs, or the text after the last
  // one turns into a button too.
  const step = (text: string) => text.split('`').map((part, index) => (index % 2 ? copyable(part) : part))
  // Empty sections are dropped before both the navigation and the headings are made, so no link
  // leads nowhere. After a switch is set, the redirect jumps to the id `switches`.
  const sections = [
    { id: 'codes', heading: 'Mã để scan', parts: codes.map(codeGroup) },
    { id: 'tables', heading: 'Trên máy chủ', parts: tables.map(table) },
    { id: 'switches', heading: 'Thiết lập', parts: switches.map(switchForm) },
  ].filter(({ parts }) => parts.length > 0)
  return frame(
    title,
    html`<nav>${sections.map(({ id, heading }) => link({ text: heading, href: `#${id}` }))}</nav>
      <ol>
        ${steps.map((text) => html`<li>${step(text)}</li>`)}
      </ol>
      ${links && linkList(links)}
      ${sections.map(
        ({ id, heading, parts }) =>
          html`<h2 id="${id}">${heading}</h2>
            ${parts}`,
      )}
      ${id !== 'sync' && linkList([{ text: 'Máy chủ đã nhận gì; thử sự cố khi đồng bộ', href: '/practice/sync' }])}`,
  )
}

/**
 * The copy script looks up `copied` as it starts. Being a module, it runs after the document is
 * parsed, so it finds the element although that stands further down.
 */
function frame(heading: string, content: unknown) {
  return html`<!doctype html>
    <html lang="vi">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>${heading}</title>
      <link rel="icon" href="data:," />
      <link rel="stylesheet" href="/practice/guide.css" />
      <script type="module" src="/practice/copy.js"></script>
      <header><a href="/practice">Mục lục</a><a href="/" target="app">Mở ứng dụng</a></header>
      <main>
        <h1>${heading}</h1>
        ${content}
      </main>
      <p id="copied" role="status"></p>
    </html>`
}

/**
 * 12 entries are shown open, 13 start folded. With none, a short notice takes the place of the
 * content.
 */
function fold(heading: string, count: number, content: unknown) {
  return html`<details ${count <= longest ? 'open' : ''}>
    <summary>${heading} (${count})</summary>
    ${count === 0 ? html`<p class="quiet">Chưa có.</p>` : content}
  </details>`
}

/**
 * The script finds these buttons by the class `code` and copies their whole text, so nothing else,
 * not even a space, may stand inside.
 */
function copyable(code: string) {
  return html`<button type="button" class="code">${code}</button>`
}

function link({ text, href }: Link) {
  return html`<a href="${href}">${text}</a>`
}

function linkList(links: Link[]) {
  return html`<ul class="links">
    ${links.map((one) => html`<li>${link(one)}</li>`)}
  </ul>`
}

function codeGroup({ title, codes }: CodeGroup) {
  // The code is encoded for the query, since a `&` or `#` in it would otherwise cut the text
  // short.
  const items = codes.map(
    ({ code, note }) =>
      html`<li>
        <img src="/practice/code.svg?text=${encodeURIComponent(code)}" alt="Mã QR ${code}" loading="lazy" />
        <div>
          ${copyable(code)}
          <p>${note}</p>
        </div>
      </li>`,
  )
  return fold(
    title,
    codes.length,
    html`<ul class="codes">
      ${items}
    </ul>`,
  )
}

function table({ title, columns, rows }: Table) {
  // Cells get their column's heading by position, so each row has to follow the order of
  // `columns`.
  const row = (cells: Cell[]) =>
    html`<tr>
      ${cells.map((one, index) => html`<td data-column="${columns[index]}"><div>${cell(one)}</div></td>`)}
    </tr>`
  return fold(
    title,
    rows.length,
    html`<table>
      <thead>
        <tr>
          ${columns.map((column) => html`<th>${column}</th>`)}
        </tr>
      </thead>
      <tbody>
        ${rows.map(row)}
      </tbody>
    </table>`,
  )
}

/**
 * Strings and numbers have to leave first, because `in` throws on them. Arrays are objects too and
 * are taken out before a link is told from a refusal by its `href`.
 */
function cell(value: Cell) {
  if (typeof value !== 'object') return value
  if (Array.isArray(value)) return value.map((line) => html`<div>${line}</div>`)
  return 'href' in value ? link(value) : html`<strong class="refusal">✕ ${value.refusal}</strong>`
}

/**
 * The form has no action and so posts to the page's own address, with the hidden label telling
 * which switch is meant. An option's button sends its own value; the save button has no name, so
 * there only the typed field counts.
 */
function switchForm({ label, note, options, value }: Switch) {
  // Marks the option now in force. A switch without a value, such as one made by `action`, has
  // none marked.
  const button = ([option, text]: [string, string]) =>
    html`<button name="value" value="${option}" aria-current="${String(option === value)}">${text}</button>`
  const typed = html`<input name="value" value="${value}" aria-label="${label}" /><button>Lưu</button>`
  return html`<form method="post">
    <fieldset>
      <legend>${label}</legend>
      <input type="hidden" name="label" value="${label}" />
      ${options ? Object.entries(options).map(button) : typed} ${note && html`<p class="quiet">${note}</p>`}
    </fieldset>
  </form>`
}
