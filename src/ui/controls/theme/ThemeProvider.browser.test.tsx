import { beforeEach, expect, test } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { cleanup, render } from 'vitest-browser-react'
import { ThemeProvider, useTheme } from './ThemeProvider.tsx'
import { applyLastTheme, type Theme } from './theme.ts'

const systemPrefers = (value: Theme) =>
  cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-color-scheme', value }] })

function Choices() {
  const { theme, resolvedTheme, setTheme } = useTheme()
  const choices = (['light', 'dark', 'system'] as const).map((choice) => (
    <button key={choice} type="button" onClick={() => setTheme(choice)}>
      {choice}
    </button>
  ))
  return (
    <>
      <output>{`${theme} shows ${resolvedTheme}`}</output>
      {choices}
    </>
  )
}

async function open(forcedTheme?: Theme) {
  await cleanup()
  await render(
    <ThemeProvider forcedTheme={forcedTheme}>
      <Choices />
    </ThemeProvider>,
  )
}

const choose = (name: string) => page.getByRole('button', { name }).click()

async function expectTheme(state: string, shown: Theme) {
  await expect.element(page.getByRole('status')).toHaveTextContent(state)
  expect([...document.documentElement.classList]).toEqual([shown])
}

beforeEach(async () => {
  localStorage.clear()
  await systemPrefers('light')
})

test('stores the choice, also while a screen forces another theme', async () => {
  await open()
  await expectTheme('dark shows dark', 'dark')
  await choose('light')
  await expectTheme('light shows light', 'light')
  await choose('dark')
  await open('light')
  await expectTheme('dark shows light', 'light')
  await open()
  await expectTheme('dark shows dark', 'dark')
})

test('the next page load begins with the colours of this one', async () => {
  await open('light')
  document.documentElement.className = ''
  applyLastTheme()
  expect(document.documentElement.className).toBe('light')
})

test('follows the system when asked to', async () => {
  await open()
  await choose('system')
  await expectTheme('system shows light', 'light')
  await systemPrefers('dark')
  await expectTheme('system shows dark', 'dark')
  await open()
  await expectTheme('system shows dark', 'dark')
})
