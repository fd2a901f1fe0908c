import { beforeEach, expect, test, vi } from 'vitest'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { BaseStore } from '../frame/BaseStore.ts'
import { builtInItems } from '../frame/navigationItems.ts'
import { RootStore } from '../RootStore.ts'
import { initializeSettings, optionalItems, withItem } from './initializeSettings.ts'
import { userSettings } from './userSettings.ts'

const [ai, hub] = optionalItems.map(({ item }) => item)
const hrefs = () => RootStore.Get(BaseStore).routerList.map(({ href }) => href)
const { style } = document.documentElement

beforeEach(() => localStorage.clear())

test('settings apply once loaded, and again only when they change', async () => {
  const setTheme = vi.fn()
  localStorage.setItem('hubEnabled', 'true')
  // Another window has stored it, and this one still shows another theme.
  localStorage.setItem('userTheme', 'system')
  let settings: object = { customTitle: '  ', globalFontSize: 18, theme: 'system', isUseQuenzoHub: true }
  fakeProcedures({ 'config.get': () => settings })
  const cleanUp = initializeSettings(setTheme)
  expect(hrefs().indexOf('/hub')).toBe(3)
  await vi.waitFor(() => expect(style.fontSize).toBe('18px'))
  expect([document.title, setTheme.mock.calls]).toEqual(['Quenzo Cloud', [['system']]])

  // The user moves the slider, while another setting is saved.
  style.fontSize = '20px'
  settings = { ...settings, customTitle: 'Mine', isUseQuenzoHub: false }
  await userSettings.call()
  expect([document.title, style.fontSize, setTheme.mock.calls.length]).toEqual(['Mine', '20px', 1])
  expect([hrefs().includes('/hub'), localStorage.getItem('hubEnabled')]).toEqual([false, 'false'])
  cleanUp()
})

test('removing an optional item keeps the built-in item with the same address', () => {
  if (!ai || !hub) throw new Error('No optional items')
  const builtIn = [...builtInItems]
  expect(withItem(builtIn, ai, true)).toEqual(builtIn)
  expect(withItem(builtIn, ai, false)).toEqual(builtIn)
  const withHub = withItem(builtIn, hub, true)
  expect(withItem(withHub, hub, true)).toEqual(builtIn.toSpliced(3, 0, hub))
  expect(withItem(withHub, hub, false)).toEqual(builtIn)
})
