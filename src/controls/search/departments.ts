export interface Department {
  id: string
  name: string
  /** 0 for one without another above it. */
  level: number
  /** Itself and all below it. */
  branch: string[]
}

/** Reads the server's HTML for its values and texts alone: nothing of it reaches the page. */
export function readDepartments(html: string): Department[] {
  const inert = new DOMParser().parseFromString(html, 'text/html')
  return [...inert.querySelectorAll<HTMLInputElement>('li input[type=checkbox]')].map((box) => {
    const item = box.closest('li')!
    let level = 0
    for (let above = item.parentElement?.closest('li'); above; above = above.parentElement?.closest('li')) level++
    return {
      id: box.value,
      name: item.querySelector('label')?.textContent?.trim() ?? '',
      level,
      branch: [...item.querySelectorAll<HTMLInputElement>('input[type=checkbox]')].map((each) => each.value),
    }
  })
}
