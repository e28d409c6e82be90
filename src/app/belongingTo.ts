import { computed, ref } from 'vue'

/**
 * For a field of a part: a value that ends with its owner. Once `owner` gives something else it is made anew, so nobody
 * has to empty it. The field reads and writes like any other, since a part takes refs apart; a `#private` one wouldn't.
 */
export function belongingTo<Value>(owner: () => unknown, make: () => Value): Value {
  const current = computed(owner)
  const own = computed(() => {
    void current.value
    return ref(make())
  })
  return computed({ get: () => own.value.value, set: (value) => (own.value.value = value) }) as Value
}
