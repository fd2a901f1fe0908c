import { expect, test } from 'vitest'
import { normalizeIconSvg } from './flatIcons.ts'
import { iconStyle } from './iconStyle.ts'

test('an icon fills its parent, and keeps the sizes of its shapes and strokes', () => {
  expect(
    normalizeIconSvg(
      '<svg width="24" viewBox="0 0 24 24" stroke-width="2" height=\'24\'><rect width="3"/></svg>',
    ),
  ).toBe(
    '<svg width="100%" height="100%" focusable="false" viewBox="0 0 24 24" stroke-width="2"><rect width="3"/></svg>',
  )
})

test.each([
  [{}, 0, { width: 24, height: 24 }],
  [{ width: '20' }, 0, { width: '20px', height: '20px' }],
  [{ width: '1em', height: 10 }, 90, { width: '1em', height: 10, transform: 'rotate(90deg)' }],
  [{ className: 'text-muted size-4' }, 0, {}],
  [{ className: 'w-4 max-h-4', style: { transform: 'none' } }, 0, { height: 24, transform: 'none' }],
])('%o turned by %d', (look, rotation, style) => {
  expect(iconStyle(look, rotation)).toEqual(style)
})
