import { act, renderHook } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { HostWidget } from './hostWidgetList.ts'
import { useOneByOne } from './useOneByOne.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const composer = (id: number): HostWidget => ({
  source: 'quenzo-custom-ui',
  version: 1,
  viewId: 'beans',
  action: 'host-widget',
  operation: 'upsert',
  kind: 'capture-editor',
  widgetId: `host_${id}`,
  rect: { x: 0, y: 0, width: 300, height: 200 },
})
const wait = (milliseconds: number) => act(() => void vi.advanceTimersByTime(milliseconds))

test('composers that a view requests at once are mounted with a pause before each', () => {
  const widgets = [1, 2, 3].map(composer)
  const { result } = renderHook(() => useOneByOne(widgets))
  const counts = widgets.map(() => {
    wait(100)
    return result.current.length
  })
  expect(counts).toEqual([1, 2, 3])
})

test('a composer that is removed and requested again has to wait again', () => {
  const { result, rerender } = renderHook(useOneByOne, { initialProps: [composer(1)] })
  wait(100)
  expect(result.current).toHaveLength(1)
  rerender([])
  rerender([composer(1)])
  expect(result.current).toHaveLength(0)
  wait(100)
  expect(result.current).toHaveLength(1)
})
