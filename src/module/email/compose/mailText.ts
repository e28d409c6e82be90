const script = /<(?!\/)[^<>]*script[^<>]*>[^]*?<\/[^<>]*script[^<>]*>/gi

export function withoutTags(title: string): string {
  return title.replace(/<[^>]*>/g, '')
}

/** The rest stays as it is: a draft comes back into the box with its markup. */
export function withLineBreaks(content: string): string {
  return content.replace(/\r\n|\r|\n/g, '<br />')
}

/** Also without those that taking another out has put together. */
export function withoutScripts(html: string): string {
  const rest = html.replace(script, '')
  return rest === html ? html : withoutScripts(rest)
}
