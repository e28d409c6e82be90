/** Requests for one thing that may overlap: only the answer to the latest counts. */
export class Latest {
  #turn = 0

  /** The same answer, but silent once another was asked for: what awaits it does not go on. */
  take<T>(request: Promise<T>): Promise<T> {
    const turn = ++this.#turn
    return new Promise((resolve, reject) => {
      request.then(
        (answer) => turn === this.#turn && resolve(answer),
        (reason) => turn === this.#turn && reject(reason),
      )
    })
  }
}
