import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { NoteImage } from './MarkdownImage.tsx'

test('a picture that failed is asked for again when the line is back, and when somebody returns to it', async () => {
  const { container } = await render(
    <>
      <NoteImage src="blob:lost" alt="" />
      <div style={{ height: 5000 }} />
    </>,
  )
  let attempts = 0
  const observer = new MutationObserver(() => {
    if (shown() === 'blob:lost') attempts += 1
  })
  observer.observe(container, { subtree: true, attributeFilter: ['src'] })
  const shown = () => container.querySelector('img')?.getAttribute('src')
  await expect.poll(shown).toBe('/image-fallback.svg')
  // Its styles keep the placeholder small.
  expect(container.querySelector('[data-failed]')).not.toBeNull()
  window.dispatchEvent(new Event('online'))
  await expect.poll(() => attempts).toBe(1)
  await expect.poll(shown).toBe('/image-fallback.svg')
  window.scrollTo(0, 4000)
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(attempts).toBe(1)
  window.scrollTo(0, 0)
  await expect.poll(() => attempts).toBe(2)
  observer.disconnect()
})
