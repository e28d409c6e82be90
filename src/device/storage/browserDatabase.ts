/**
 * One step in the browser's own database, which holds what local storage can't: "keys" has encryption keys by name,
 * "texts" has records with a `key`. What the step changed is on the device when this resolves.
 */
export async function inBrowserDatabase<T>(
  name: 'keys' | 'texts',
  step: (store: IDBObjectStore) => IDBRequest<T>,
): Promise<T> {
  const database = await openDatabase()
  try {
    const transaction = database.transaction(name, 'readwrite')
    const request = step(transaction.objectStore(name))
    await new Promise((resolve, reject) => {
      transaction.oncomplete = resolve
      transaction.onabort = () => reject(transaction.error)
    })
    return request.result
  } finally {
    database.close()
  }
}

function openDatabase(): Promise<IDBDatabase> {
  return new Promise((resolve, reject) => {
    const opening = indexedDB.open('device', 1)
    opening.onupgradeneeded = () => {
      opening.result.createObjectStore('keys')
      opening.result.createObjectStore('texts', { keyPath: 'key' })
    }
    opening.onsuccess = () => resolve(opening.result)
    opening.onerror = () => reject(opening.error)
  })
}
