import { beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { initTranslations } from '../../texts/translations.ts'
import { event } from '../../transport/event.ts'
import { AttachmentRender } from '../AttachmentRender.tsx'
import { toEditorFiles } from '../toEditorFiles.ts'

beforeAll(async () => {
  await initTranslations()
})

const image = (name: string, colour: string) => {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300" fill="${colour}"><path d="M0 0h400v300H0z"/></svg>`
  const path = URL.createObjectURL(new Blob([svg], { type: 'image/svg+xml' }))
  return { id: name, name, path, type: 'image/svg+xml', size: svg.length }
}
const images = toEditorFiles([image('red.svg', 'red'), image('[blue].svg', 'blue')])

test('the photo viewer shows all images, and its events do not reach the card', async () => {
  const use = vi.fn()
  await render(
    // biome-ignore lint/a11y: stands in for a card
    <div onClick={use} onContextMenu={use}>
      <AttachmentRender preview files={images} />
    </div>,
  )
  await page.getByRole('button', { name: 'Preview · red.svg' }).click()
  const shown = page.getByRole('img', { name: 'red.svg' })
  await expect.element(shown).toBeInViewport()
  await shown.click({ button: 'right' })
  await page.getByRole('button', { name: 'Next page' }).click()
  await expect.element(page.getByRole('img', { name: '[blue].svg' })).toBeInViewport()
  await userEvent.keyboard('{Escape}')
  await expect.element(page.getByRole('button', { name: 'Preview · red.svg' })).toHaveFocus()
  expect(use).not.toHaveBeenCalled()
})

test('images can be reordered by keyboard and inserted into the text', async () => {
  const reorder = vi.fn()
  const insert = vi.fn()
  event.on('editor:insert', insert)
  await render(<AttachmentRender files={images} onReorder={reorder} />)
  const [red, blue] = images
  page.getByRole('button', { name: 'Preview · red.svg' }).element().focus()
  await userEvent.keyboard('{Alt>}{ArrowRight}{/Alt}')
  expect(reorder).toHaveBeenCalledExactlyOnceWith([blue, red])
  await page.getByRole('button', { name: 'Insert into the text' }).nth(1).click()
  expect(insert).toHaveBeenCalledExactlyOnceWith(`![\\[blue\\].svg](${blue?.preview})`)
  event.off('editor:insert', insert)
})
