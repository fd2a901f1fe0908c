import { useState } from 'react'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../styles.css'
import { AppProvider } from '../../stores/AppProvider.tsx'
import { DialogStore } from '../../stores/DialogStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { initTranslations } from '../../texts/translations.ts'
import { DialogHost } from './dialogs/DialogRenderer.tsx'
import { DialogStandaloneStore } from './dialogs/DialogStandaloneStore.tsx'
import { showTipsDialog } from './dialogs/tipsDialog.tsx'
import { drawerTransform, MobileDrawer } from './drawer/MobileDrawer.tsx'
import { useDrawerSwipe } from './drawer/useDrawerSwipe.ts'
import { useAnimatedNumber, useAnimatedStyle } from './motion/AnimatedNumber.ts'
import { MobileFluidSheet } from './sheet/MobileFluidSheet.tsx'

/** High enough for a drag to the edge to close the sheet at any speed: on a busy machine the pointer is slow. */
const LongStory = () => <p style={{ height: 300 }}>Long story</p>
const openSheet = () =>
  DialogStandaloneStore.show({ title: 'Sheet', mobileFluidSheet: true, content: LongStory })
const openDialog = () => DialogStore.show({ title: 'Dialog', content: <button type="button">Inside</button> })

function Frame({ hasSwipe = true }) {
  const [open, setOpen] = useState(false)
  const offset = useAnimatedNumber()
  const { dragging } = useDrawerSwipe({ enabled: hasSwipe, open, onChange: setOpen, offset })
  return (
    <div>
      <MobileDrawer open={open} dragging={dragging} offset={offset} onChange={setOpen}>
        <p>Tags</p>
        <button type="button" onClick={openDialog}>
          Open dialog
        </button>
      </MobileDrawer>
      <main ref={useAnimatedStyle(offset, drawerTransform)} style={{ height: 600 }}>
        <p>Notes</p>
        <button type="button" onClick={() => setOpen(true)}>
          Open drawer
        </button>
      </main>
      <DialogHost />
      <AppProvider />
    </div>
  )
}

const drawer = page.getByRole('dialog', { name: 'Sidebar' })
const dialog = page.getByRole('dialog', { name: 'Dialog' })
const sheet = page.getByRole('dialog', { name: 'Sheet' })

beforeAll(async () => {
  await initTranslations()
  RootStore.Get(DialogStandaloneStore)
})

beforeEach(() => page.viewport(390, 700))

test('Back closes a sheet, the dialog below it and the drawer below that, one at a time', async () => {
  await render(<Frame />)
  await page.getByText('Open drawer').click()
  await page.getByText('Open dialog').click()
  await expect.element(dialog).toBeVisible()
  openSheet()
  await expect.element(sheet).toBeVisible()

  window.history.back()
  await expect.element(sheet).not.toBeInTheDocument()
  await expect.element(dialog).toBeVisible()
  window.history.back()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(page.getByText('Open dialog')).toHaveFocus()
  window.history.back()
  await expect.element(drawer).not.toBeInTheDocument()
  await expect.element(page.getByText('Open drawer')).toHaveFocus()
})

const dismissals: [string, () => unknown][] = [
  ['Back', () => window.history.back()],
  ['Escape', () => userEvent.keyboard('{Escape}')],
  [
    'a click outside',
    () => userEvent.click(document.documentElement, { position: { x: 5, y: 5 }, force: true }),
  ],
  ['dragging it down', dragDown],
]

/** Drags the sheet by its handle out at the bottom of the page. */
async function dragDown() {
  const handle = page.getByRole('button', { name: 'Full screen' })
  await expect.element(handle).toBeInViewport({ ratio: 1 })
  // During its animation the sheet would move away from the pointer.
  await expect.poll(() => document.getAnimations().length).toBe(0)
  const whole = page.elementLocator(document.documentElement)
  await userEvent.dragAndDrop(handle, whole, { targetPosition: { x: 100, y: 690 }, force: true })
}

test.each(dismissals)('%s closes a sheet, except with `preventClose`', async (_name, dismiss) => {
  await render(<Frame />)
  openSheet()
  await expect.element(sheet).toBeVisible()
  const store = RootStore.Get(DialogStandaloneStore)
  store.preventClose = true
  await dismiss()
  await new Promise((resolve) => setTimeout(resolve, 500))
  await expect.element(page.getByText('Long story')).toBeInViewport()

  store.preventClose = false
  await dismiss()
  await expect.element(sheet).not.toBeInTheDocument()
})

/** Swipes horizontally over an element. */
function swipe(target: Element | null, from: number, to: number, ending = 'touchend') {
  if (!target) throw new Error('nothing to touch')
  const touch = (type: string, clientX: number) => {
    const finger = new Touch({ identifier: 1, target, clientX, clientY: 300 })
    const touches = type === 'touchend' || type === 'touchcancel' ? [] : [finger]
    target.dispatchEvent(
      new TouchEvent(type, { touches, changedTouches: [finger], bubbles: true, cancelable: true }),
    )
  }
  touch('touchstart', from)
  touch('touchmove', (from + to) / 2)
  touch('touchmove', to)
  touch(ending, to)
}

const pageOffset = () =>
  new DOMMatrix(getComputedStyle(document.querySelector('main') ?? document.body).transform).m41

test('a subpage of a sheet goes back instead of closing the sheet', async () => {
  const back = vi.fn()
  await render(
    <MobileFluidSheet isOpen onOpenChange={() => {}} onBack={back} ariaLabel="Sheet">
      <LongStory />
    </MobileFluidSheet>,
  )
  await expect.element(sheet).toBeVisible()
  window.history.back()
  await expect.poll(() => back.mock.calls.length).toBe(1)
  await dragDown()
  await expect.poll(() => back.mock.calls.length).toBe(2)
  await expect.element(page.getByText('Long story')).toBeInViewport()
})

test('rotating the phone keeps the input in a sheet', async () => {
  await render(<Frame />)
  DialogStandaloneStore.show({ title: 'Sheet', mobileFluidSheet: true, content: <input /> })
  await page.getByRole('textbox').fill('Journal')
  await page.viewport(844, 390)
  await expect.element(page.getByRole('textbox')).toHaveValue('Journal')
  DialogStandaloneStore.close()
})

test('the drawer follows a finger, and opens or closes on release', async () => {
  await render(<Frame />)
  const notes = page.getByText('Notes').element()
  swipe(notes, 20, 200, 'touchcancel')
  await expect.poll(pageOffset).toBe(0)
  await expect.element(drawer).not.toBeInTheDocument()

  swipe(notes, 20, 200)
  await expect.element(drawer).toHaveFocus()
  await expect.poll(pageOffset).toBeCloseTo(0.76 * 390)
  swipe(document.querySelector('[data-drawer-scrim]'), 350, 150)
  await expect.element(drawer).not.toBeInTheDocument()
  await expect.poll(pageOffset).toBe(0)
})

test('disabling the swipe during a drag does not leave the drawer half open', async () => {
  const { rerender } = await render(<Frame />)
  swipe(page.getByText('Notes').element(), 20, 200, 'touchmove')
  expect(pageOffset()).toBe(180)
  await rerender(<Frame hasSwipe={false} />)
  await expect.poll(pageOffset).toBe(0)
  await page.getByText('Open drawer').click()
  await expect.element(drawer).toBeVisible()
})

test('a swipe over a dialog does not open the drawer', async () => {
  await render(<Frame />)
  openDialog()
  await expect.element(dialog).toBeVisible()
  swipe(dialog.element(), 20, 300)
  expect(pageOffset()).toBe(0)
  await expect.element(drawer).not.toBeInTheDocument()
  DialogStore.close()
})

test('a dialog keeps its content during the exit animation', async () => {
  await render(<Frame />)
  openDialog()
  const inside = page.getByText('Inside')
  await expect.poll(() => getComputedStyle(dialog.element()).opacity).toBe('1')
  DialogStore.close()
  await new Promise((resolve) => requestAnimationFrame(resolve))
  expect(inside.query()).not.toBeNull()
  await expect.element(inside).not.toBeInTheDocument()
})

test('a confirmation runs its action once, and stays open until that has finished', async () => {
  await render(<Frame />)
  const answer = Promise.withResolvers<void>()
  const remove = vi.fn(() => answer.promise)
  await showTipsDialog({ title: 'Delete?', content: 'It is gone for good.', onConfirm: remove })
  const confirm = page.getByRole('button', { name: 'Confirm' })
  await confirm.click()
  await confirm.click({ force: true })
  expect(remove).toHaveBeenCalledOnce()
  answer.resolve()
  await expect.element(confirm).not.toBeInTheDocument()
})
