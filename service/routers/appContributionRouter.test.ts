import { expect, test } from 'vitest'
import { startCallers } from '../testCallers.ts'

const { as } = startCallers()

const sidebar = { target: 'web', surface: 'sidebar' } as const

test('each user finds each place as they have arranged it last', async () => {
  const [ann, bob] = [as('ann'), as('bob')]
  await ann.appContribution.setPreference({ ...sidebar, order: ['host:trash'], collapsed: [] })
  const latest = { order: ['host:notes', 'app:a.b:c'], collapsed: ['app:a.b:c'] }
  await ann.appContribution.setPreference({ ...sidebar, ...latest })

  expect(await ann.appContribution.preference(sidebar)).toEqual(latest)
  const nothing = { order: [], collapsed: [] }
  expect(await ann.appContribution.preference({ ...sidebar, target: 'ios' })).toEqual(nothing)
  expect(await bob.appContribution.preference(sidebar)).toEqual(nothing)
})
