const script = /<(?!\/)[^<>]*script[^<>]*>[^]*?<\/[^<>]*script[^<>]*>/gi
/** The signs are those that would begin a tag or a character's name: "R&D" and "4 < 5" are read as they stand. */
const scriptOrSign = new RegExp(`${script.source}|<(?=[a-z/!?])|&(?=#|[a-z][\\w=])`, 'gi')
/** A style sheet, a comment or a tag. One that isn't closed goes to the end, as in a browser. */
const markup = /<style[^]*?(?:<\/style|$)|<!--[^]*?(?:-->|$)|<[a-z/!?](?:"[^"]*(?:"|$)|'[^']*(?:'|$)|[^"'>])*(?:>|$)/gi
const lineBreak = /\r\n|\r|\n/g
/** Where markup takes a line break in the box, which isn't part of it. */
const lineEnd = /(<br ?\/?>|&#10;|<\/(?:div|li|p|tr)>(?!&#10;))\n?/gi

/** A "<" that begins no tag is text. */
export function withoutTags(title: string): string {
  return title.replace(/<[a-z/!][^>]*>/gi, '')
}

/** Typed text as HTML that shows it. Only a script element stays one: it isn't sent. */
export function asHtml(content: string): string {
  const signs: Record<string, string> = { '<': '&lt;', '&': '&amp;' }
  return withLineBreaks(content.replace(scriptOrSign, (found) => signs[found] ?? found))
}

/** The typed text of which `asHtml` made this; undefined when it holds other markup. */
export function asTyped(html: string): string | undefined {
  const content = html.replaceAll('<br />', '\n').replaceAll('&lt;', '<').replaceAll('&amp;', '&')
  return asHtml(content) === withLineBreaks(html) ? content : undefined
}

/** Other markup as it stands in the box: in lines, because each key takes the longer the longer its line is. */
export function inLines(html: string): string {
  return onOneLine(html).replace(lineEnd, '$1\n')
}

/** Its way back. Any other line break was typed there. */
export function fromLines(content: string): string {
  return withLineBreaks(content.replace(lineEnd, '$1'))
}

function withLineBreaks(content: string): string {
  return content.replace(lineBreak, '<br />')
}

/**
 * The same HTML without line breaks: a draft that is gone on with would make a `<br />` of each. Tags and style sheets
 * take a blank, which they read alike.
 */
export function onOneLine(html: string): string {
  return html.replace(markup, (found) => found.replace(lineBreak, ' ')).replace(lineBreak, '&#10;')
}

/** Also without those that taking another out has put together. */
export function withoutScripts(html: string): string {
  const rest = html.replace(script, '')
  return rest === html ? html : withoutScripts(rest)
}
