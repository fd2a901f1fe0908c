import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'
import { EditorHostContext } from '../../tools/toolbar/EditorHostContext.ts'

const dot =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAgAAAAICAIAAABLbSncAAAAEklEQVR4nGP4z8CAFWEXHbQSACj/P8Fu7N9hAAAAAElFTkSuQmCC'

test('a picture that was enlarged is selected, and gets a caption', async () => {
  const { markdown } = await openEditor(`a\n\n<img src="${dot}" width="200" />\n\nb`)
  await page.getByRole('button', { name: 'Preview' }).click()
  await page.getByRole('button', { name: 'Zoom in' }).click()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: 'Caption' }).click()
  await userEvent.keyboard('c{ArrowDown}d')
  expect(markdown()).toBe(`a\n\n<img src="${dot}" alt="c" width="200" />\n\ndb`)
})

test('the toolbar scrolls along with its picture, also once that became a film', async () => {
  await page.viewport(1000, 400)
  const lines = 'a\n\n'.repeat(40)
  const { container } = await openEditor(
    `${lines}<img src="${dot}" width="200" />\n\n${lines}`,
    {},
    (editor) => <div style={{ height: 400, overflow: 'auto' }}>{editor}</div>,
  )
  const toolbar = page.getByRole('toolbar', { name: 'Media' })
  const expectToScroll = async () => {
    await expect.element(toolbar).toBeVisible()
    const { top } = toolbar.element().getBoundingClientRect()
    container.firstElementChild?.scrollBy(0, -40)
    await expect.poll(() => Math.round(toolbar.element().getBoundingClientRect().top - top)).toBe(40)
  }
  await page.getByRole('button', { name: 'Preview' }).click()
  await userEvent.keyboard('{Escape}')
  await expectToScroll()
  await page.getByRole('button', { name: 'Edit link' }).click()
  await page.getByRole('textbox', { name: 'Edit link' }).fill('https://vimeo.com/1234')
  await userEvent.keyboard('{Enter}')
  await expectToScroll()
})

test('a picture in a note that is only read can be enlarged, but not resized', async () => {
  await page.viewport(1000, 700)
  const { container } = await openEditor(`<img src="${dot}" width="200" />`, { readOnly: true })
  await page.getByRole('button', { name: 'Preview' }).click()
  await page.getByRole('button', { name: 'Zoom in' }).click()
  await userEvent.keyboard('{Escape}')
  await page.getByRole('button', { name: 'Preview' }).hover()
  expect(container.querySelector('.media-handle')).toBeNull()
})

test('a click on a small picture enlarges it, and the button at its lower edge makes it the cover', async () => {
  await page.viewport(1000, 700)
  const setCoverImage = vi.fn(async () => {})
  const host = {
    variant: 'note',
    expanded: false,
    contained: false,
    hasAi: false,
    isLocked: false,
    toolbarPortal: null,
    attachFiles: vi.fn(),
    mobileToolbarPortal: null,
    setCoverImage,
  } as const
  await openEditor(`a\n\n<img src="${dot}" width="100" />\n\nb`, {}, (editor) => (
    <EditorHostContext value={host}>{editor}</EditorHostContext>
  ))
  const picture = page.getByRole('button', { name: 'Preview' })
  await picture.hover()
  await page.getByRole('button', { name: 'Set as cover' }).click()
  await picture.click({ position: { x: 50, y: 20 } })
  await expect.element(page.getByRole('dialog')).toBeVisible()
  expect(setCoverImage).toHaveBeenCalledExactlyOnceWith(dot)
})
