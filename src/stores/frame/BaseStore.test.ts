import { beforeEach, expect, test, vi } from 'vitest'
import { formatTime } from '../../texts/dates/formatTime.ts'
import { translations } from '../../texts/translations.ts'
import { BaseStore } from './BaseStore.ts'
import { builtInItems, itemOfPath, orderMobileNav, type RouterItem } from './navigationItems.ts'

beforeEach(() => localStorage.clear())

const titles = (items: RouterItem[]) => items.map(({ title }) => title).join(' ')

test.each([
  { order: [], hidden: [], shown: 'quenzo notes ai analytics resources plugin-marketplace trash' },
  {
    order: ['trash', 'gone', 'ai', 'trash'],
    hidden: ['quenzo', 'plugin-marketplace', 'resources'],
    shown: 'trash ai notes analytics plugin-marketplace',
  },
])('the sidebar in the order $order without $hidden', ({ order, hidden, shown }) => {
  const store = new BaseStore()
  store.setSidebarOrder(order)
  store.sidebarHidden.save(hidden)
  expect(titles(store.visibleSidebarItems)).toBe(shown)
})

test('the marketplace cannot be hidden', () => {
  const store = new BaseStore()
  for (const title of ['trash', 'ai', 'trash', 'plugin-marketplace']) store.toggleSidebarHidden(title)
  expect(store.sidebarHidden.value).toEqual(['ai'])
})

test.each([
  { titles: 'notes ai quenzo resources', side: undefined, order: 'ai notes quenzo resources' },
  { titles: 'notes quenzo ai resources', side: undefined, order: 'notes quenzo resources ai' },
  { titles: 'notes ai quenzo resources', side: 'end', order: 'notes quenzo resources ai' },
  { titles: 'notes quenzo notes', side: 'start', order: 'notes quenzo' },
  { titles: 'ai notes', side: 'end', order: 'ai notes' },
] as const)('the bottom bar turns "$titles" into "$order"', ({ titles, side, order }) => {
  expect(orderMobileNav(titles.split(' '), side).join(' ')).toBe(order)
})

test.each([
  { order: [], selected: undefined, shown: 'quenzo notes ai' },
  {
    order: ['notes', 'ai', 'quenzo', 'resources'],
    selected: ['quenzo', 'notes', 'ai', 'resources'],
    shown: 'ai notes quenzo resources',
  },
  { order: ['ai', 'trash'], selected: ['trash', 'notes', 'ai'], shown: 'ai trash notes' },
  { order: ['trash', 'ai'], selected: ['trash', 'notes', 'ai'], shown: 'trash notes ai' },
])('the bottom bar in the order $order shows $shown', ({ order, selected, shown }) => {
  const store = new BaseStore()
  store.mobileNavOrder.save(order)
  if (selected) store.mobileNavSelection.save(selected)
  expect(titles(store.visibleMobileNavItems)).toBe(shown)
})

test('the bottom bar has at most five items', () => {
  const store = new BaseStore()
  for (const title of ['settings', 'trash', 'resources', 'analytics']) store.toggleMobileNavItem(title)
  expect(titles(store.visibleMobileNavItems)).toBe('quenzo notes resources trash ai')
  expect([store.canAddMobileNavItem('analytics'), store.canAddMobileNavItem('ai')]).toEqual([false, true])
  store.toggleMobileNavItem('ai')
  store.toggleMobileNavItem('analytics')
  expect(titles(store.visibleMobileNavItems)).toBe('quenzo notes analytics resources trash')
})

test.each([
  { path: '/', item: 'quenzo' },
  { path: '/notes/', item: 'notes' },
  { path: '/apps/run/x', item: 'plugin-marketplace' },
  { path: '/detail', item: undefined },
  { path: '/all', item: undefined },
  { path: '/hub', item: undefined },
])('$path has the item "$item"', ({ path, item }) => {
  expect(itemOfPath(path, builtInItems, builtInItems[3])?.title).toBe(item)
})

test.each([
  { pathname: '/apps', isActive: true },
  { pathname: '/apps/some-app', isActive: true },
  { pathname: '/apps/development-tools', isActive: true },
  { pathname: '/apps/dev', isActive: false },
  { pathname: '/apps/developer/new', isActive: false },
  { pathname: '/apps/run/some-app', isActive: false },
])('the marketplace is active at $pathname: $isActive', (location) => {
  const marketplace = { title: 'plugin-marketplace', href: '/apps', icon: '' }
  expect(new BaseStore().isSideBarActive(location, marketplace)).toBe(location.isActive)
})

test('dragging resizes the sidebar within its limits, and stores the width once', () => {
  vi.useFakeTimers()
  const store = new BaseStore()
  const stored = vi.spyOn(Storage.prototype, 'setItem')
  store.startResizing(new MouseEvent('mousedown'))
  for (const clientX of [300, 650]) {
    document.dispatchEvent(new MouseEvent('mousemove', { clientX }))
    vi.advanceTimersToNextFrame()
    expect(store.sideBarWidth).toBe(Math.min(clientX, 400))
  }
  expect(stored).not.toHaveBeenCalled()
  document.dispatchEvent(new MouseEvent('mouseup'))
  document.dispatchEvent(new MouseEvent('mousemove', { clientX: 250 }))
  expect(stored).toHaveBeenCalledExactlyOnceWith('sidebar-width', '400')
  expect([store.isResizing, store.isDragging]).toEqual([false, true])
  vi.advanceTimersByTime(50)
  expect(store.isDragging).toBe(false)
  vi.useRealTimers()
})

test('a new language applies to texts, document and dates', async () => {
  translations.add('en', { a: 'A' })
  translations.add('zh-TW', { a: '甲' })
  const store = new BaseStore()
  await store.changeLanugage(translations, 'zh-tw')
  const day = formatTime(new Date(2026, 2, 7), { timeFormat: 'dddd' })
  const { lang } = document.documentElement
  expect([translations.t('a'), lang, day, store.locale.value]).toEqual(['甲', 'zh-TW', '星期六', 'zh-TW'])
})

test('each user of the device has their own collapsed state of the sidebar', () => {
  const store = new BaseStore()
  store.activateSidebarPreference('ann')
  store.toggleSidebar()
  store.activateSidebarPreference('ben')
  expect(store.sideBarWidth).toBe(200)
  store.activateSidebarPreference('ann')
  expect(store.sideBarWidth).toBe(80)
})
