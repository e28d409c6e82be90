import type { App } from '@/app/App'
import { Cache_CustomerShoppingInfo } from '@/app/storageKeys'
import { PersonalRecords } from '@/services/session/PersonalRecords'
import { newCustomer, type CustomerInfo } from './CustomerInfo'

/** The customer whom the user entered last on this device. The record outlives the cart. */
export class LastCustomer {
  constructor(readonly app: App) {}

  read(): CustomerInfo | null {
    const stored = this.app.use(PersonalRecords).getObject<CustomerInfo>(Cache_CustomerShoppingInfo)
    return stored && typeof stored === 'object' ? { ...newCustomer(), ...stored } : null
  }

  write(customer: CustomerInfo): void {
    this.app.use(PersonalRecords).setObject(Cache_CustomerShoppingInfo, customer)
  }
}
