import type { App } from '@/app/App'

/** The name under which the delivery service knows the signed-in driver. */
export function driverName({ root }: App): string {
  return root.globals!.currentUser!.UserName
}
