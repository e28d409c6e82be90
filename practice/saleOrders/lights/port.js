// Stands in for the browser's serial port. The cable is a channel; the controller holds a lock while it is plugged in.
{
  const name = 'practice lights'
  // Asked again at each open and write, because the lock can be released in between.
  const isPlugged = async () => (await navigator.locks.query()).held.some((lock) => lock.name === name)
  let cable

  const port = {
    readable: null,
    writable: null,
    async open() {
      if (!(await isPlugged())) throw new Error('Không thấy bộ đèn. Hãy mở trang /practice/lights và cắm dây.')
      cable = new BroadcastChannel(name)
      // Both streams are made anew on each open, since close drops them and an errored stream
      // can't be reused.
      port.readable = new ReadableStream({
        start(stream) {
          cable.onmessage = ({ data: { frame, unplugged } }) => {
            // The carriage return ends each frame for the reader.
            if (frame) stream.enqueue(new TextEncoder().encode(frame + '\r'))
            if (!unplugged) return
            // Closing first clears the port's streams; the error then reaches whoever is still
            // reading the old one.
            void port.close()
            stream.error(new Error('Dây của bộ đèn đã bị rút.'))
          }
        },
      })
      port.writable = new WritableStream({
        async write(bytes) {
          if (!(await isPlugged())) throw new Error('Không thấy bộ đèn.')
          cable.postMessage({ text: new TextDecoder().decode(bytes) })
        },
      })
    },
    async close() {
      // The cable is undefined until the first open, so closing earlier does no harm.
      cable?.close()
      port.readable = port.writable = null
    },
  }
  Object.defineProperty(navigator, 'serial', { value: { getPorts: async () => [port] } })
}
