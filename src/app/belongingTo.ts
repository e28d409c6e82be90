import { computed, reactive } from 'vue'

/** A record that ends with its owner: once `owner` gives another value it is made anew, so nobody has to empty it. */
export function belongingTo<Owned extends object>(owner: () => unknown, make: () => Owned): { readonly value: Owned } {
  const current = computed(owner)
  return computed(() => {
    void current.value
    return reactive(make()) as Owned
  })
}
