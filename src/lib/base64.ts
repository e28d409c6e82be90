export function toBase64(bytes: Uint8Array): string {
  let text = ''
  // A call takes only so many arguments.
  for (let start = 0; start < bytes.length; start += 0x8000)
    text += String.fromCharCode(...bytes.subarray(start, start + 0x8000))
  return btoa(text)
}

export function fromBase64(text: string): Uint8Array<ArrayBuffer> {
  return Uint8Array.from(atob(text), (character) => character.charCodeAt(0))
}

/** The content as bare Base64, the form in which the servers take a picture. */
export async function base64Of(content: Blob): Promise<string> {
  return toBase64(new Uint8Array(await content.arrayBuffer()))
}

export async function dataUrl(content: Blob): Promise<string> {
  return `data:${content.type || 'application/octet-stream'};base64,${await base64Of(content)}`
}

/** What an `img` needs to draw a JPEG from its bare Base64. */
export function jpegSource(base64: string): string {
  return 'data:image/jpeg;base64,' + base64
}
