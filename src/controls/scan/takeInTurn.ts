import { watch } from 'vue'
import type { App } from '@/app/App'

/** Gives codes to `take` one after another, and none while other work covers the page: such a code waits. */
export function takeInTurn({ working, life }: App, take: (code: string) => void): (code: string) => void {
  const early: string[] = []

  function takeEarly() {
    if (working.count > 0 || early.length === 0) return
    take(early.shift()!)
    life.after(0, takeEarly)
  }

  watch(
    () => working.count === 0,
    (idle) => idle && life.after(0, takeEarly),
  )
  return (code) => (working.count > 0 ? void early.push(code) : take(code))
}
