import { expect, test } from 'vitest'
import { findViewFault } from './findViewFault.ts'

const viewOf = (...children: object[]) => ({
  uiVersion: '1.0.0',
  tokenVersion: '1.0.0',
  viewId: 'app-page',
  revision: 0,
  root: { type: 'stack', id: 'app-root', children },
})

const text = { type: 'text', id: 'first-text', text: 'Beans' }

test.each([
  [viewOf(text), undefined],
  [viewOf(text, { ...text, id: 'order' }), 'root.children.1.id: too_small, minimum 8'],
  [viewOf({ ...text, gap: 'big' }), 'root.children.0: unrecognized_keys, keys gap'],
  [viewOf({ ...text, type: 'heading', level: 9 }), 'root.children.0.level: invalid_union, values 1,2,3,4'],
  [viewOf(text, text), 'Duplicate remote node ID: first-text'],
])('says why a page of an App is not drawn', (view, fault) => {
  expect(findViewFault(view)).toBe(fault)
})
