import { beforeEach, expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { BaseStore } from '../frame/BaseStore.ts'
import { builtInItems } from '../frame/navigationItems.ts'
import { QuenzoStore } from '../notes/QuenzoStore.ts'
import { RootStore } from '../RootStore.ts'
import { initializeSettings } from './initializeSettings.ts'
import { optionalItems, withItem } from './optionalItems.ts'

const [ai, hub] = optionalItems.map(({ item }) => item)
const hrefs = () => RootStore.Get(BaseStore).routerList.map(({ href }) => href)
const { style } = document.documentElement

beforeEach(() => localStorage.clear())

test('settings show as soon as they are here, and what has not changed since is left alone', async () => {
  const setTheme = vi.fn()
  localStorage.setItem('hubEnabled', 'true')
  let settings: object = { customTitle: '  ', globalFontSize: 18, theme: 'system', isUseQuenzoHub: true }
  fakeProcedures({ 'config.get': () => settings })
  const end = initializeSettings(setTheme)
  expect(hrefs().indexOf('/hub')).toBe(3)
  await vi.waitFor(() => expect(style.fontSize).toBe('18px'))
  expect([document.title, setTheme.mock.calls]).toEqual(['Quenzo Cloud', [['system']]])

  // People move a slider, and save something else meanwhile.
  style.fontSize = '20px'
  settings = { ...settings, customTitle: 'Mine', isUseQuenzoHub: false }
  await RootStore.Get(QuenzoStore).config.call()
  expect([document.title, style.fontSize, setTheme.mock.calls.length]).toEqual(['Mine', '20px', 1])
  expect([hrefs().includes('/hub'), localStorage.getItem('hubEnabled')]).toEqual([false, 'false'])
  end()
})

test('an entry that is built in stays when its optional twin goes', () => {
  if (!ai || !hub) throw new Error('No optional items')
  const builtIn = [...builtInItems]
  expect(withItem(builtIn, ai, true)).toEqual(builtIn)
  expect(withItem(builtIn, ai, false)).toEqual(builtIn)
  const withHub = withItem(builtIn, hub, true)
  expect(withItem(withHub, hub, true)).toEqual(builtIn.toSpliced(3, 0, hub))
  expect(withItem(withHub, hub, false)).toEqual(builtIn)
})
