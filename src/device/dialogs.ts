/** Messages above everything else. They come one after another, never at the same time. */
export interface Dialogs {
  /** Resolves when the worker has closed it. */
  alert(message: { title: string; message: string; button: string }): Promise<void>
  /** Resolves with the number of the pressed button, from 1; 0 when it was dismissed. */
  confirm(question: { title: string; message: string; buttons: string[] }): Promise<number>
  /** A short notice that goes away by itself. */
  toast(text: string): void
}
