import { nextTick, type Directive } from 'vue'

/**
 * `v-get-focus="wanted"`: the element takes the focus whenever `wanted` turns true. To ask again, turn it off in
 * between; `@blur="wanted = false"` does so.
 */
export const vGetFocus: Directive<HTMLElement, boolean | undefined> = {
  mounted: (element, { value }) => takeFocus(element, value),
  updated: (element, { value, oldValue }) => takeFocus(element, value && !oldValue),
}

function takeFocus(element: HTMLElement, wanted?: boolean): void {
  if (wanted) void nextTick(() => element.focus())
}
