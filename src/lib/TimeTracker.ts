/** Writes to the console how long a step took: "TT_Login: 120 ms". */
export class TimeTracker {
  readonly start_time = new Date()

  constructor(readonly function_name: string) {}

  end(): void {
    console.log(`TT_${this.function_name}: ${Date.now() - this.start_time.getTime()} ms`)
  }
}
