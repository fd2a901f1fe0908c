import { expect, test } from 'vitest'
import { sleep } from './sleep.ts'
import { whenComposed } from './whenComposed.ts'

test('a Korean syllable that begins as the one before it ends is waited for, too', async () => {
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  const compose = (step: 'start' | 'end') =>
    field.dispatchEvent(new CompositionEvent(`composition${step}`, { bubbles: true }))
  compose('start')
  compose('end')
  compose('start')
  const composed = whenComposed().then(() => 'composed')
  expect(await Promise.race([composed, sleep(200)])).toBeUndefined()
  compose('end')
  expect(await composed).toBe('composed')
})
