import { expect, test, vi } from 'vitest'
import { fontManager } from './fontManager.ts'
import { fontRegistry } from './fontRegistry.ts'

test.each(fontRegistry.filter(({ sheet }) => sheet))(
  '$name loads for its sample',
  async ({ name, sample }) => {
    expect(await fontManager.loadFont(name)).toBe(true)
    expect(await document.fonts.load(`16px "${name}"`, sample)).not.toEqual([])
  },
)

test('a font applies at once, and the default font removes all styles', async () => {
  expect(fontManager.applyFont('Roboto')).toBe(true)
  expect(getComputedStyle(document.body).fontFamily).toMatch(/^Roboto, -apple-system, .*sans-serif$/)
  expect(await fontManager.loadFont('Roboto')).toBe(true)
  const faces = [...document.fonts].filter(({ family }) => family === 'Roboto')
  expect(faces.filter(({ status }) => status === 'loaded')).toMatchObject([{ weight: '100 900' }])

  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(fontManager.applyFont('Unknown')).toBe(false)
  expect(document.documentElement.style.getPropertyValue('--font-family')).toContain('"Roboto", ')
  fontManager.applyFont('default')
  expect([document.body.style.fontFamily, document.documentElement.style.cssText]).toEqual(['', ''])
})
