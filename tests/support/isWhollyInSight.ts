/** For `locator.evaluate`: nothing of it is scrolled away or covered. */
export function isWhollyInSight(element: Element): boolean {
  // A wrapped text has one for each line. Some fonts reach a little into the line below.
  const boxes = [...element.getClientRects()]
  return boxes.every(({ x, y, width, height }) =>
    [0.2, 0.8].every((part) => element.contains(document.elementFromPoint(x + width / 2, y + height * part))),
  )
}
