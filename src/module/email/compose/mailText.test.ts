/*
 * Checks the conversions between typed text, drafts and quoted HTML, both by themselves and on
 * blocks that `quotedBlock` builds from partial mail records. Several cases go there and back, so
 * a change to one direction alone fails here.
 */
import { expect, test } from 'vitest'
import type { MailRecord } from '../shared/mailRecords'
import { asHtml, asTyped, fromLines, inLines, withoutScripts } from './mailText'
import { quotedBlock } from './quotedBlock'

// In the third case the first pass takes out the two inner script pairs, and what remains joins
// into a new script element. Only a second pass empties it.
test.each([
  ['a<SCRIPT type="x">\n1\n</script>b<script></script >c', 'abc'],
  ['1 < 2 <script>x</script> 3 > 2', '1 < 2  3 > 2'],
  ['<scr<script></script>ipt>x</scr<script></script>ipt>', ''],
])('no script is sent: %j', (html, sent) => {
  expect(withoutScripts(html)).toBe(sent)
})

test('in the quoted block names are text, and recipients beyond those named are hinted at', () => {
  const mail = { Title: '<i>T</i>', username: '7', Fullname: '<img src=x>', DepartmentName: 'R&D', TotalReceive: 3 }
  const block = quotedBlock('Re', mail as MailRecord, ['<b>An', 'Hà'])
  expect(block).toContain('Re: <b><i>T</i></b>')
  expect(block).toContain(': 7 - &#60;img src=x&#62; - R&#38;D<')
  // A total of 3 against two names adds the ";...".
  expect(block).toContain('(3): &#60;b&#62;An; Hà;...<')
})

test('typed text comes back as it was typed, also when it reads like markup; real markup stays markup', () => {
  const typed = '&lt;b> &amp;amp; <br />\n\n\t&#10;  "&nbsp;"'
  // `asTyped` gives text back only if `asHtml` makes the very same HTML of it again.
  expect(asTyped(asHtml(typed))).toBe(typed)
  expect(['<b>1</b>', '1&nbsp;2', '1<br>2'].map(asTyped)).toEqual([undefined, undefined, undefined])
})

test('a quotation has no line break; a draft shows it in lines, and only a typed one is added to it', () => {
  const Contents = '<table\n title="a > b"\n class="a"><td\r\n>1\n2</td><style>\np { }</style></table>'
  const block = quotedBlock('Fwd', { Contents } as MailRecord, [])
  // Breaks inside tags and the style sheet become blanks, CR LF a single one; the break between 1
  // and 2 is text and becomes a character reference.
  expect(block).toContain('<table  title="a > b"  class="a"><td >1&#10;2</td><style> p { }</style></table>')
  const lines = inLines(block).split('\n')
  expect(Math.max(...lines.map(({ length }) => length))).toBeLessThan(block.length / 3)
  expect(fromLines(['Gấp!', ...lines].join('\n'))).toBe('Gấp!<br />' + block)
})

test.each(['<a ', '<a "', '<!--', '<style '])('200 KB of %s that nothing closes are quoted at once', (opening) => {
  // The last line puts a break and an unclosed quote behind the openings.
  const Contents = opening.repeat(200_000 / opening.length) + "\nit's"
  const started = performance.now()
  expect(quotedBlock('Re', { Contents } as MailRecord, [])).not.toContain('\n')
  // Rescanning the rest from each opening would grow with the square of the length.
  expect(performance.now() - started).toBeLessThan(2_000)
})
