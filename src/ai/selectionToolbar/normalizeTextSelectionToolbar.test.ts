import { expect, test } from 'vitest'
import { DEFAULT_SELECTION_TOOLBAR } from '../../contracts/settings/desktopSettings.ts'
import {
  mergeDisabledApps,
  normalizeTextSelectionToolbar,
  normalizeToolbarOrder,
} from './normalizeTextSelectionToolbar.ts'

test.each([
  [
    ['qna', 'qna', 'search'],
    ['qna', 'translation', 'copy'],
  ],
  [[], ['translation', 'copy', 'qna']],
  [undefined, ['translation', 'copy', 'qna']],
])('the order %j is completed', (order, whole) => {
  expect(normalizeToolbarOrder(order)).toEqual(whole)
})

test('stored settings become whole ones, without what older versions had', () => {
  const stored = JSON.parse(`{
    "enabled": true,
    "features": { "search": true, "readAloud": true, "copy": false },
    "disabledApps": [
      { "bundleId": 7, "name": "Seven", "icon": "data:image/jpeg;base64,AA" },
      { "bundleId": "b", "name": "B", "icon": "data:image/png;base64,AA", "pid": 4 }
    ]
  }`)
  expect(normalizeTextSelectionToolbar(stored)).toEqual({
    ...DEFAULT_SELECTION_TOOLBAR,
    enabled: true,
    features: { translation: true, copy: false, qna: true, bookmark: true },
    disabledApps: [
      { bundleId: '7', name: 'Seven' },
      { bundleId: 'b', name: 'B', icon: 'data:image/png;base64,AA' },
    ],
  })
})

test('an application is listed once, and gets a missing icon', () => {
  const listed = [
    { bundleId: 'a', name: 'A' },
    { bundleId: 'b', name: 'B', icon: 'old' },
  ]
  const picked = ['a', 'b', 'c'].map((bundleId) => ({ bundleId, name: 'Picked', icon: 'new' }))
  expect(mergeDisabledApps(listed, picked)).toEqual([
    { bundleId: 'a', name: 'A', icon: 'new' },
    { bundleId: 'b', name: 'B', icon: 'old' },
    { bundleId: 'c', name: 'Picked', icon: 'new' },
  ])
})
