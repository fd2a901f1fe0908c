import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

test('pictures and films are requested as in cards: never from the accounts, and without a referrer', async () => {
  const signIn = '/api/auth/verify-email?token=a'
  const { surface, markdown } = await openEditor(
    `![](${signIn})\n\n<video src="/x/..${signIn}" />\n\n![](/logo.png)\n\n<audio src="/a.mp3" />`,
  )
  const media = surface.element().querySelectorAll('img, video, audio')
  expect(Array.from(media, (shown) => shown.getAttribute('src'))).toEqual([
    `${location.origin}/logo.png`,
    `${location.origin}/a.mp3`,
  ])
  expect(media[0]).toMatchObject({ referrerPolicy: 'no-referrer' })
  // What is held back stays in the note, where its writer can find and remove it.
  await expect.element(page.getByText(signIn, { exact: true })).toBeVisible()
  expect(markdown()).toContain(signIn)
})

test('a formula that is nested too deeply to be drawn stays as its source', async () => {
  const formula = `${'\\frac{1}{'.repeat(150)}x${'}'.repeat(150)}`
  await openEditor(`$$\nx^2\n$$\n\n$$\n${formula}\n$$`)
  await expect.poll(() => document.querySelectorAll('.katex').length).toBe(1)
  await expect.element(page.getByText(formula)).toBeVisible()
})
