import { expect, test } from 'vitest'
import { changeMessageDraft, sendMessageDraft } from './messageDrafts.ts'

test('a message that is typed before the last one has left its field is sent alone', async () => {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.focus()
  const answer = Promise.withResolvers<void>()
  const sent: string[] = []
  const send = (content: string) => {
    sent.push(content)
    return answer.promise
  }
  const write = (content: string) => changeMessageDraft('comment', { content })

  write('First')
  const first = sendMessageDraft('comment', send)
  await expect.poll(() => sent).toEqual(['First'])
  field.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  write('First Second')
  answer.resolve()
  await answer.promise
  field.dispatchEvent(new Event('compositionend', { bubbles: true }))
  await Promise.all([first, sendMessageDraft('comment', send)])
  expect(sent.map((content) => content.trim())).toEqual(['First', 'Second'])
})

test('a message whose button is pressed twice is sent once', async () => {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.focus()
  const sent: string[] = []
  const send = async (content: string) => void sent.push(content)
  changeMessageDraft('comment', { content: 'Once' })
  field.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  field.dispatchEvent(new Event('compositionend', { bubbles: true }))
  await Promise.all([sendMessageDraft('comment', send), sendMessageDraft('comment', send)])
  expect(sent).toEqual(['Once'])
})
