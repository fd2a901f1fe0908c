import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import { ErrorBoundary } from '../boot/ErrorBoundary.tsx'
import { ComposerBoundary } from './ComposerBoundary.tsx'

function Failing({ when }: { when: boolean }) {
  if (when) throw new Error('Broken')
  return 'Half a sentence'
}

test('a composer that fails once is there again, and one that always fails leaves it to the page', async () => {
  const screen = await render(
    <ErrorBoundary>
      <ComposerBoundary>{(isMountedAnew) => <Failing when={!isMountedAnew} />}</ComposerBoundary>
    </ErrorBoundary>,
  )
  await expect.element(screen.getByText('Half a sentence')).toBeVisible()
  await screen.rerender(
    <ErrorBoundary>
      <ComposerBoundary>{() => <Failing when />}</ComposerBoundary>
    </ErrorBoundary>,
  )
  await expect.element(screen.getByRole('alert')).toBeVisible()
})
