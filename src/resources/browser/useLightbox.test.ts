import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { Attachment } from '../../contracts/resource.ts'
import { useLightbox } from './useLightbox.ts'

const file = (name: string): Attachment => ({
  id: name,
  name,
  path: `/api/file/${name}`,
  mime: '',
  size: 1,
  folderId: null,
  noteId: null,
  trashed: false,
  createdAt: new Date(),
})

test('the photo being viewed stays when others are uploaded or deleted behind it', () => {
  const [a, text, b, c] = ['a.png', 'notes.txt', 'b.png', 'c.png'].map(file)
  if (!a || !text || !b || !c) throw new Error('no files')
  const { result, rerender } = renderHook((items) => useLightbox(items), { initialProps: [a, text, b, c] })
  const viewed = () => result.current.sliderProps.images[result.current.sliderProps.index]?.key

  act(() => result.current.openImage(text))
  expect(result.current.sliderProps.visible).toBe(false)
  act(() => result.current.openImage(b))
  act(() => result.current.sliderProps.onIndexChange(1))
  expect(viewed()).toBe('b.png')
  rerender([file('new.png'), a, text, b, c])
  expect(viewed()).toBe('b.png')
  rerender([b, c])
  expect(viewed()).toBe('b.png')
  act(() => result.current.sliderProps.onIndexChange(0))
  rerender([c])
  expect(viewed()).toBe('c.png')
  rerender([])
  expect(result.current.sliderProps.visible).toBe(false)
})
