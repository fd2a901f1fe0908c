import { useState } from 'react'
import { beforeEach, expect, test, vi } from 'vitest'
import { cdp, page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { CodeField } from './CodeField.tsx'

const changed = vi.fn()
beforeEach(() => changed.mockClear())

function Form({ isSending = false }) {
  const [code, setCode] = useState('')
  const change = (next: string) => {
    changed(next)
    setCode(next)
  }
  return <CodeField label="Code" code={code} readOnly={isSending} onChange={change} />
}

test.each([
  ['１２３', '123'],
  ['٤٥٦', '456'],
  ['۷۸۹', '789'],
])('%s can be composed, and shows as %s meanwhile', async (composed, code) => {
  const { container } = await render(<Form />)
  await cdp().send('Input.imeSetComposition', { text: composed, selectionStart: 3, selectionEnd: 3 })
  expect(container.textContent).toBe(code)
  expect(changed).not.toHaveBeenCalled()
  await cdp().send('Input.insertText', { text: composed })
  await expect.element(page.getByLabelText('Code')).toHaveValue(code)
  expect(changed.mock.calls).toEqual([[code]])
})

test('after a click into a full field, typing replaces its code', async () => {
  const { rerender } = await render(<Form />)
  await userEvent.keyboard('123456')
  await rerender(<Form isSending />)
  await rerender(<Form />)
  await page.getByLabelText('Code').click()
  await userEvent.keyboard('654321')
  expect(changed).toHaveBeenLastCalledWith('654321')
})
