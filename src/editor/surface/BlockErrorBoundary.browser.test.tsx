import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { BlockErrorBoundary, blockErrorId } from './BlockErrorBoundary.tsx'

const element = { type: 'p', children: [{ text: `  ${'x'.repeat(600)}` }] }
const attributes = { 'data-slate-node': 'element', ref: () => {} } as const

/** Throws the given number of times, and renders from then on. */
function Fragile({ failures }: { failures: { left: number } }) {
  if (failures.left-- > 0) throw new Error('Broken')
  return <p>fine</p>
}

const boundary = (failures: { left: number }, resetKey: unknown = 1) => (
  <BlockErrorBoundary attributes={attributes} element={element} resetKey={resetKey}>
    <Fragile failures={failures} />
  </BlockErrorBoundary>
)

test('a block that fails is retried once, then shows an error box, and renders again when it changes', async () => {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  // React itself renders a failed block a second time before it gives up.
  const screen = await render(boundary({ left: 2 }))
  await expect.element(page.getByText('fine')).toBeVisible()

  const failures = { left: 1000 }
  await screen.rerender(boundary(failures, 2))
  const id = blockErrorId('Error:Broken')
  await expect.element(page.getByText(`p · ${id}`)).toBeVisible()
  await expect
    .poll(() => log.mock.calls.filter(([text]) => text === `[editor-block:${id}] Failed to render p.`).length)
    .toBe(2)
  expect(page.getByRole('alert').element().querySelector('pre')?.textContent).toHaveLength(500)

  failures.left = 0
  await screen.rerender(boundary(failures, 3))
  await expect.element(page.getByText('fine')).toBeVisible()
})

test('the same failure always has the same id', () => {
  expect(blockErrorId('abc')).toBe('EB-7AIGAZ')
})
