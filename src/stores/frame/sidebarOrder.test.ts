/*
 * Checks how a saved order is merged with the entries that exist, and how dragging a visible row
 * treats the hidden ones between.
 */
import { expect, test } from 'vitest'
import { moveOnto } from '../../ui/sortable/rowOrder.ts'
import { mergeSidebarOrder, moveAmongShown } from './sidebarOrder.ts'

const hosts = ['host:quenzo', 'host:notes', 'host:trash']
const apps = ['app:a:1', 'app:b:1']

test.each([
  ['without a saved order the Apps follow', [], [...hosts, ...apps, 'dev']],
  [
    'entries that have gone are left out, repeated ones count once',
    ['host:trash', 'host:gone', 'app:b:1', 'host:trash'],
    ['host:trash', 'app:b:1', 'host:quenzo', 'host:notes', 'app:a:1', 'dev'],
  ],
])('%s', (_, saved, order) => {
  expect(mergeSidebarOrder(hosts, apps, ['dev'], saved)).toEqual(order)
})

/**
 * Dragging "a" onto "c" turns the visible a, b, c into b, c, a. These fill places 0, 2 and 4, so
 * the hidden entries stay at 1 and 3.
 */
const order = ['a', 'hidden 1', 'b', 'hidden 2', 'c']
const shown = new Set(['a', 'b', 'c'])

test.each([
  ['down', 'a', 'c', ['b', 'hidden 1', 'c', 'hidden 2', 'a']],
  ['up', 'c', 'b', ['a', 'hidden 1', 'c', 'hidden 2', 'b']],
  ['onto itself', 'b', 'b', undefined],
  ['onto one that has gone', 'b', 'd', undefined],
])('a row that is dragged %s takes the place there, and what is hidden stays', (_, key, target, expected) => {
  const move = moveOnto(['a', 'b', 'c'], key, target)
  // Without a valid target there is no move, and the expected value is undefined.
  expect(move && moveAmongShown(order, shown, move)).toEqual(expected)
})
