import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { file } from '../data/testResources.tsx'
import { useLightbox } from './useLightbox.ts'

const photo = (id: string) => file(id, { mime: 'image/png' })

test('the photo being viewed stays when others are uploaded or deleted behind it', () => {
  const [a, text, b, c] = [photo('a'), file('text'), photo('b'), photo('c')] as const
  const { result, rerender } = renderHook((items) => useLightbox(items), { initialProps: [a, text, b, c] })
  const viewed = () => result.current.sliderProps.images[result.current.sliderProps.index]?.key

  act(() => result.current.openImage(text))
  expect(result.current.sliderProps.visible).toBe(false)
  act(() => result.current.openImage(b))
  act(() => result.current.sliderProps.onIndexChange(1))
  expect(viewed()).toBe('b')
  rerender([photo('new'), a, text, b, c])
  expect(viewed()).toBe('b')
  rerender([b, c])
  expect(viewed()).toBe('b')
  act(() => result.current.sliderProps.onIndexChange(0))
  rerender([c])
  expect(viewed()).toBe('c')
  rerender([])
  expect(result.current.sliderProps.visible).toBe(false)
})

test('the next files load before the last photo is reached', () => {
  const loadMore = vi.fn()
  const photos = Array.from({ length: 30 }, (_, index) => photo(String(index)))
  const { result } = renderHook(() => useLightbox(photos, loadMore))
  act(() => result.current.openImage(photos[0] ?? photo('')))
  expect(loadMore).not.toHaveBeenCalled()
  act(() => result.current.sliderProps.onIndexChange(28))
  expect(loadMore).toHaveBeenCalled()
})

test('a single photo among documents does not load them all', () => {
  const pages: string[] = []
  const { result, rerender } = renderHook(() =>
    useLightbox([photo('a'), ...pages.map((id) => file(id))], () => pages.push(`document ${pages.length}`)),
  )
  act(() => result.current.openImage(photo('a')))
  for (let answer = 0; answer < 5; answer++) rerender()
  expect(pages).toHaveLength(1)
})
