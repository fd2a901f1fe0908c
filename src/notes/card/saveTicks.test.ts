import { expect, test, vi } from 'vitest'
import { RootStore } from '../../stores/RootStore.ts'
import { ToastPlugin } from '../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../transport/testProcedures.ts'
import { changeTicks, offerUndo } from './saveTicks.ts'

test('a tap on a task that was partly done can be taken back, and leaves what has changed since', async () => {
  const say = vi.spyOn(RootStore.Get(ToastPlugin), 'success').mockReturnValue('')
  const note = { id: 'a', content: '- [ ] Party\n  - [x] cups\n  - [ ] cake' }
  const ticked = note.content.replaceAll('[ ]', '[x]')
  let stored = note.content
  fakeProcedures({
    'note.get': () => ({ id: 'a', content: stored }),
    'note.update': ({ content }: { content: string }) => {
      stored = content
      return { id: 'a', content }
    },
  })
  offerUndo(note, [note.content, ticked])
  await changeTicks(note, ticked)
  stored = `Written elsewhere\n${stored}`
  await say.mock.lastCall?.[1]?.()
  expect(stored).toBe(`Written elsewhere\n${note.content}`)
})
