import { expect, test } from 'vitest'
import { chooseIcon, resolveIconAsset } from './chooseIcon.ts'
import { brandIconIds } from './iconTables.ts'

test.each([
  ['tabler:trash-x', 'trash'],
  ['solar:eye-closed-linear', 'eye-off'],
  ['tabler:folder-plus', 'folder'],
  ['solar:lock-password-bold', 'lock'],
  ['lets-icons:clock', 'clock'],
  ['solar:minimalistic-magnifer-linear', 'search'],
  ['fluent:tag-search-24-regular', 'tag'],
  ['solar:widget-add-linear', 'plugin'],
  ['material-symbols:add', 'add'],
  ['fluent:more-vertical-16-regular', 'more'],
  ['basil:cross-solid', 'close'],
  ['hugeicons:ai-beautify', 'ai'],
  ['tabler:mail', 'send'],
  ['tabler:device-desktop', 'computer'],
  ['lucide:messages-square', 'history'],
  ['users', 'users'],
  ['constructor', 'info'],
])('%s means %s', (id, meaning) => {
  expect(resolveIconAsset(id)?.name).toBe(meaning)
})

test.each([
  ['navigation:quenzo', { kind: 'navigation', name: 'quenzo' }],
  ['mdi:Note-search-outline', { kind: 'navigation', name: 'notes' }],
  ['solar:music-note-slider-2-bold-duotone', { kind: 'flat', name: 'audio', animate: true }],
  ['simple-icons:microsoftonenote', { kind: 'flat', name: 'brand-microsoftonenote', animate: false }],
  ['tabler:x', { kind: 'flat', name: 'close', animate: false }],
  ['tabler:player-stop', { kind: 'flat', name: 'stop', animate: false }],
  ['tabler:chevron-up', { kind: 'flat', name: 'chevron-up', animate: true }],
  ['ph:caret-up', { kind: 'flat', name: 'chevron-up', animate: true }],
  ['tabler:dots', { kind: 'flat', name: 'more', animate: false }],
  ['solar:moon-linear', { kind: 'animated', name: 'dark', flat: 'palette' }],
  ['tabler:refresh', { kind: 'animated', name: 'refresh', flat: 'refresh' }],
  ['', null],
])('%s shows %o', (id, choice) => {
  expect(chooseIcon(id)).toEqual(choice)
})

test('every brand id has an icon, and every brand icon an id', async () => {
  const { brandIconLoaders } = await import('./flatIcons.ts')
  expect(new Set(brandIconIds.values())).toEqual(new Set(brandIconLoaders.keys()))
})
