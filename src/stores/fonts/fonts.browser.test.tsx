import { expect, test, vi } from 'vitest'
import { fontManager } from './fontManager.ts'
import { fontsOf } from './fontRegistry.ts'

const namesOf = (hosts: Parameters<typeof fontsOf>[0]) => fontsOf(hosts).map(({ name }) => name)

test('fonts without a configured host are left out', () => {
  expect(namesOf({})).toEqual(['default', 'Roboto'])
  const cdn = fontsOf({ cdn: 'https://fonts.example/' })
  expect(cdn.at(-1)).toMatchObject({ name: 'JetBrains Mono', category: 'monospace' })
  expect(cdn.at(-1)?.sheet).toEqual({ address: 'https://fonts.example/css/jetbrains-mono-2' })
  const [, , chinese] = fontsOf({ service: 'https://fonts.example' })
  expect(chinese?.sheet).toEqual({
    address: 'https://fonts.example/css2?family=Noto+Sans+SC:wght@400;500;600;700&display=swap',
  })
})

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
