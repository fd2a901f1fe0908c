import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { openEditor } from '../../testEditor.tsx'

test('a footnote leads back to its sentence, also once its deletion was undone', async () => {
  const { editor, markdown, type } = await openEditor('a[^1]\n\nb\n\n[^1]: c')
  const number = page.getByRole('button', { name: 'Back to the text' })
  await number.click()
  await type('!')
  editor.tf.removeNodes({ at: [0] })
  await number.click()
  editor.undo()
  await number.click()
  await type('?')
  await expect.poll(markdown).toBe('a[^1]?!\n\nb\n\n[^1]: c')
})
