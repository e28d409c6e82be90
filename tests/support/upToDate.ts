import type { UpToDate } from '@/module/whs/data/UpToDate'

/** For a test of an operation itself. Screens get it from their gate. */
export const upToDate = {} as UpToDate
