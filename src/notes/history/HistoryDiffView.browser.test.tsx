import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { HistoryDiffView } from './HistoryDiffView.tsx'

test('the first change of a long note is in view', async () => {
  const pages = 'It rains all day on the harbour.\n\n'.repeat(200)
  const { container } = await render(
    <div style={{ height: 400, overflow: 'auto' }}>
      <HistoryDiffView before={`${pages}One ship.`} after={`${pages}Two ships.`} />
    </div>,
  )
  await expect.poll(() => container.querySelector('ins')).toBeTruthy()
  const change = container.querySelector('ins')
  await expect.poll(() => change?.getBoundingClientRect().top).toBeLessThan(400)
})
