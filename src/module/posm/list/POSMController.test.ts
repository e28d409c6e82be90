/*
 * Searches first with a match and then without one; the campaign found first must still be in the
 * list after the second search.
 */
import { expect, test } from 'vitest'
import { workingApp } from '@tests/support/workingApp'
import { POSMController } from './POSMController'

test('a search without a match keeps the list', async () => {
  const { app } = await workingApp({ user: '2001' })
  const { search } = new POSMController(app.forPage())
  for (const keyword of ['tet', 'giáng sinh']) {
    search.text = keyword
    await search.search()
    expect(search.rows?.map(({ CampaignName }) => CampaignName)).toEqual(['Tết sum vầy'])
  }
})
