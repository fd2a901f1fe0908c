import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import './appPage.css'
import { RemoteViewRenderer } from '../remoteView/RemoteViewRenderer.tsx'

test('the page of an App has room for what the App shows in wide views only', async () => {
  await page.viewport(1280, 800)
  const text = { id: 'wide-text', type: 'text', text: 'Harvest', style: { hiddenBelow: 'wide' } }
  const snapshot = { uiVersion: '1.0.0', tokenVersion: '1.0.0', viewId: 'test-view', revision: 0, root: text }
  await render(
    <div className="app-page">
      <section>
        <RemoteViewRenderer snapshot={snapshot} />
      </section>
    </div>,
  )
  await expect.element(page.getByText('Harvest')).toBeVisible()
})
