import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import '../../ui/styles.css'
import { initTranslations } from '../../texts/translations.ts'
import { Modal } from '../../ui/controls/panels/Modal.tsx'
import { AppProvider } from '../AppProvider.tsx'
import { RootStore } from '../RootStore.ts'
import { ToastPlugin } from './Toast.ts'

const toast = RootStore.Get(ToastPlugin)
const message = page.getByRole('listitem')
const megabytes = (count: number) => ({ name: 'film.mp4', size: count * 1024 ** 2 })

beforeAll(async () => {
  await initTranslations()
})

afterEach(async () => {
  toast.remove()
  await expect.poll(() => message.elements()).toHaveLength(0)
})

test('shows and announces toasts that were queued before the host was mounted', async () => {
  const replaced = toast.loading('Signing in')
  toast.error('Wrong password')
  toast.remove(replaced)
  await render(<AppProvider />)
  await expect.element(page.getByText('Wrong password')).toBeVisible()
  await expect.element(message).toHaveLength(1)
  expect(page.getByText('Wrong password').element().closest('[aria-live]')).not.toBeNull()
})

test('wraps errors without spaces, and shows one toast for errors about desktop devices', async () => {
  await render(<AppProvider />)
  toast.error('x'.repeat(130))
  await expect.element(message).toBeVisible()
  expect(message.element().scrollWidth).toBe(message.element().clientWidth)
  toast.error('No procedure found on path "desktopDevice.list"')
  toast.error('No procedure found on path "desktopDevice.register"')
  await expect.element(message).toHaveLength(2)
})

test('an error is accessible beside an open dialog, and its action does not close the dialog', async () => {
  const [act, close] = [vi.fn(), vi.fn()]
  await render(
    <Modal isOpen onOpenChange={close}>
      Choose a model
    </Modal>,
  )
  await render(<AppProvider />)
  toast.errorAction('No model chosen', 'Go to settings', act)
  // Queries by role skip what a dialog has hidden from screen readers.
  await page.getByRole('button', { name: 'Go to settings' }).click()
  expect(act).toHaveBeenCalledOnce()
  expect(close).not.toHaveBeenCalled()
  await expect.poll(() => message.elements()).toHaveLength(0)
})

test('a repeated error replaces the former one, also with a button', async () => {
  await render(<AppProvider />)
  toast.errorAction('No model chosen', 'Go to settings', () => {})
  await expect.element(page.getByRole('button', { name: 'Go to settings' })).toBeVisible()
  toast.error('Not saved')
  toast.errorAction('No model chosen', 'Choose a model', () => {})
  await expect.element(page.getByRole('button', { name: 'Choose a model' })).toBeVisible()
  await expect.poll(() => message.elements()).toHaveLength(2)
})

test('each of several deletions can be taken back, and phones show two at a time', async () => {
  await page.viewport(390, 844)
  const undo = vi.fn()
  await render(<AppProvider />)
  for (const name of ['first', 'second', 'third']) toast.success('Deleted', () => undo(name))
  const shown = () => document.querySelectorAll('[data-visible="true"] button')
  for (const left of [2, 2, 1]) {
    await expect.poll(() => shown().length).toBe(left)
    await userEvent.click(shown()[0] ?? document.body)
  }
  await vi.waitFor(() => expect(undo.mock.calls.flat()).toEqual(['third', 'second', 'first']))
})

test('shows the state of a promise and returns it', async () => {
  await render(<AppProvider />)
  const texts = { loading: 'Saving', success: 'Saved', error: (failure: unknown) => `${failure}` }
  await expect(toast.promise(Promise.reject('Full'), texts)).rejects.toBe('Full')
  await expect.element(page.getByText('Full')).toBeVisible()
  await expect(toast.promise(Promise.resolve(1), texts)).resolves.toBe(1)
  await expect.element(page.getByText('Saved')).toBeVisible()
})

test('an upload is complete after the response, not when all bytes are sent', async () => {
  await render(<AppProvider />)
  toast.uploadProgress(megabytes(4.9)).onUploadProgress({ loaded: 1, total: 2 })
  const [sent, failed] = [toast.uploadProgress(megabytes(5)), toast.uploadProgress(megabytes(5))]
  for (const loaded of [1, 2, 2]) sent.onUploadProgress({ loaded, total: 2 })
  failed.onUploadProgress({ loaded: 1, total: 2 })
  await expect.element(page.getByRole('progressbar')).toHaveLength(2)
  failed.endUpload('failure')
  failed.onUploadProgress({ loaded: 2, total: 2 })
  await expect.element(page.getByRole('progressbar')).toHaveLength(1)
  await expect.element(page.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '100')
  expect(message.elements()).toHaveLength(1)
  sent.endUpload('success')
  await expect.element(page.getByText('Upload completed')).toBeVisible()
  await expect.element(message).toHaveLength(1)
})
