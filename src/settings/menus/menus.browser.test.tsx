import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { initTranslations } from '../../texts/translations.ts'
import { ThemeProvider } from '../../ui/controls/theme/ThemeProvider.tsx'
import { LanguageMenu } from './LanguageMenu.tsx'
import { ThemeMenu } from './ThemeMenu.tsx'

const isDark = () => document.documentElement.classList.contains('dark')

beforeEach(async () => {
  localStorage.clear()
  await initTranslations()
})

test('the theme changes when what belongs to the choice is done', async () => {
  const saving = Promise.withResolvers<void>()
  await render(
    <ThemeProvider defaultTheme="light">
      <ThemeMenu onChange={() => saving.promise} />
    </ThemeProvider>,
  )
  await page.getByRole('button', { name: 'Theme' }).click()
  await expect.element(page.getByRole('menuitemradio', { name: 'Light' })).toBeChecked()
  await page.getByRole('menuitemradio', { name: 'Dark' }).click()
  expect(isDark()).toBe(false)
  saving.resolve()
  await expect.poll(isDark).toBe(true)
})

test('the language changes at once, and stays chosen before it has texts', async () => {
  const chosen: string[] = []
  await render(<LanguageMenu onChange={(language) => chosen.push(language)} />)
  await page.getByRole('button', { name: 'Language: English' }).click()
  await page.getByRole('menuitemradio', { name: '繁體中文' }).click()
  await page.getByRole('button', { name: '語言: 繁體中文' }).click()
  await page.getByRole('menuitemradio', { name: 'Tiếng Việt' }).click()
  await expect.element(page.getByRole('button', { name: 'Language: Tiếng Việt' })).toBeVisible()
  expect(chosen).toEqual(['zh-TW', 'vi'])
  expect(document.documentElement.lang).toBe('vi')
})
