import type { Switch } from './Guide'

export function toggle(label: string, isOn: boolean, set: (isOn: boolean) => void): Switch {
  return choice(label, { on: 'Bật', off: 'Tắt' }, isOn ? 'on' : 'off', (value) => set(value === 'on'))
}

/** One of several values, each with the text of its button. */
export function choice<Value extends string>(
  label: string,
  options: Record<Value, string>,
  value: NoInfer<Value> | undefined,
  set: (value: NoInfer<Value>) => void,
): Switch {
  return { label, options, value, set }
}

/** A button that does something once. */
export function action(label: string, text: string, run: () => void): Switch {
  return { label, options: { run: text }, set: run }
}
