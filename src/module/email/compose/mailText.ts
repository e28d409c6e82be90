const script = /<(?!\/)[^<>]*script[^<>]*>[^]*?<\/[^<>]*script[^<>]*>/gi
const scriptOrTag = new RegExp(`${script.source}|<(?=[a-z/!?])`, 'gi')
const lineBreak = /\r\n|\r|\n/g

/** A "<" that begins no tag is text. */
export function withoutTags(title: string): string {
  return title.replace(/<[a-z/!][^>]*>/gi, '')
}

/** Typed text as HTML that shows it. Only a script element stays one: it isn't sent. */
export function asHtml(content: string): string {
  return content.replace(scriptOrTag, (found) => (found === '<' ? '&lt;' : found))
}

/** The rest stays as it is: a draft comes back into the box with its markup. */
export function withLineBreaks(content: string): string {
  return content.replace(lineBreak, '<br />')
}

/**
 * The same HTML without line breaks: a draft that is gone on with would make a `<br />` of each. Tags and style sheets
 * take a blank, which they read alike.
 */
export function onOneLine(html: string): string {
  return html
    .replace(/<style[^]*?<\/style|<!--[^]*?-->|<[a-z/!?](?:"[^"]*"|'[^']*'|[^"'>])*>/gi, (markup) =>
      markup.replace(lineBreak, ' '),
    )
    .replace(lineBreak, '&#10;')
}

/** Also without those that taking another out has put together. */
export function withoutScripts(html: string): string {
  const rest = html.replace(script, '')
  return rest === html ? html : withoutScripts(rest)
}
