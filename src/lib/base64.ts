/** The bytes as bare Base64, the form in which the servers take a picture. */
export async function base64Of(content: Blob): Promise<string> {
  const bytes = new Uint8Array(await content.arrayBuffer())
  let text = ''
  for (let start = 0; start < bytes.length; start += 0x8000)
    text += String.fromCharCode(...bytes.subarray(start, start + 0x8000))
  return btoa(text)
}

export async function dataUrl(content: Blob): Promise<string> {
  return `data:${content.type || 'application/octet-stream'};base64,${await base64Of(content)}`
}

/** What an `img` needs to draw a JPEG from its bare Base64. */
export function jpegSource(base64: string): string {
  return 'data:image/jpeg;base64,' + base64
}
