import type { App } from '@/app/App'

/**
 * The server draws the staff directory's departments as nested lists of the class "bg-ul". Ticking one ticks all
 * below it; the ticked ones of the page are kept for the directory's search.
 */
export function followDepartmentTicks(app: App): void {
  document.addEventListener('click', ({ target }) => {
    if (!(target instanceof HTMLInputElement) || target.type !== 'checkbox') return
    const department = target.closest('.bg-ul li')
    if (!department) return
    for (const box of department.querySelectorAll<HTMLInputElement>('input[type=checkbox]'))
      box.checked = target.checked
    const ticked = [...document.querySelectorAll<HTMLInputElement>('input[type=checkbox]:checked')]
    app.$localstorage.set('cache_department_selected', ticked.map((box) => box.value).join(','))
  })
}
