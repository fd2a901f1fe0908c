import { useState } from 'react'
import { BrowserRouter, useLocation, useNavigate } from 'react-router'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { render } from 'vitest-browser-react'
import { NativeBackHandler } from './NativeBackHandler.tsx'
import { whenOverlaysIdle } from './OverlayBackManager.ts'
import { useOverlayBack } from './useOverlayBack.tsx'
import { usePageNavigate } from './usePageNavigate.ts'

function Page() {
  const { pathname } = useLocation()
  const navigate = useNavigate()
  const goToPage = usePageNavigate()
  const [isOpen, setOpen] = useState(false)
  useOverlayBack(isOpen, () => setOpen(false))
  return (
    <>
      <p>{`${pathname} ${isOpen ? 'with' : 'without'} overlay`}</p>
      <button type="button" onClick={() => setOpen(true)}>
        open
      </button>
      <button type="button" onClick={() => setOpen(false)}>
        close
      </button>
      <button type="button" onClick={() => navigate('/elsewhere')}>
        go
      </button>
      <button
        type="button"
        onClick={() => {
          setOpen(false)
          void goToPage('/elsewhere')
        }}
      >
        close and go
      </button>
    </>
  )
}

const testPage = window.location.href
beforeEach(() => window.history.pushState(null, '', '/start'))
afterEach(() => {
  vi.unstubAllGlobals()
  window.history.pushState(null, '', testPage)
})

const showPage = () =>
  render(
    <BrowserRouter>
      <Page />
    </BrowserRouter>,
  )

test('a navigation right after closing an overlay is not undone', async () => {
  const page = await showPage()
  for (let round = 0; round < 10; round++) {
    await page.getByText('open').click()
    await page.getByText('close and go').click()
    await expect.element(page.getByText('/elsewhere without overlay')).toBeVisible()
    await new Promise((resolve) => setTimeout(resolve, 50))
    expect(window.location.pathname).toBe('/elsewhere')

    window.history.back()
    await expect.element(page.getByText('/start without overlay')).toBeVisible()
  }
})

test('closing an overlay restores the history', async () => {
  const page = await showPage()
  await page.getByText('go', { exact: true }).click()
  await page.getByText('open').click()
  await page.getByText('close', { exact: true }).click()
  await whenOverlaysIdle()
  window.history.back()
  await expect.element(page.getByText('/start without overlay')).toBeVisible()
})

test('Back skips a guard that a navigation left behind', async () => {
  const page = await showPage()
  await page.getByText('open').click()
  await page.getByText('go', { exact: true }).click()
  await page.getByText('close', { exact: true }).click()
  await expect.element(page.getByText('/elsewhere without overlay')).toBeVisible()
  window.history.back()
  await expect.element(page.getByText('/start without overlay')).toBeVisible()
  expect(window.history.state).not.toHaveProperty('__quenzoOverlayBack')
})

test('Back from a page opened over an overlay changes the page, then closes the overlay', async () => {
  const page = await showPage()
  await page.getByText('open').click()
  await page.getByText('go', { exact: true }).click()
  window.history.back()
  await expect.element(page.getByText('/start with overlay')).toBeVisible()
  window.history.back()
  await expect.element(page.getByText('/start without overlay')).toBeVisible()
})

test('on a phone Back on the first history entry opens the parent page', async () => {
  vi.stubGlobal('quenzoPhone', { platform: 'android' })
  window.history.replaceState(null, '', '/settings?tab=basic')
  await render(
    <BrowserRouter>
      <NativeBackHandler />
    </BrowserRouter>,
  )
  for (const address of ['/settings', '/']) {
    window.history.back()
    await expect.poll(() => window.location.pathname + window.location.search).toBe(address)
  }
})
