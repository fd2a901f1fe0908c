import { renderHook } from '@testing-library/react'
import { observable } from 'mobx'
import { expect, test } from 'vitest'
import { sleep } from '../platform/sleep.ts'
import type { Attempt } from './attempts.ts'
import { type TextDraft, useUnsentText } from './useUnsentText.ts'

/** A field for comments, and a service that has some by id. */
function openField(deliver?: () => Promise<void>) {
  const draft = observable.box<ReturnType<TextDraft['read']>>({ content: '' })
  const stored = new Map<string, string>()
  const sent: string[] = []
  const change: TextDraft['change'] = (changes) => draft.set({ ...draft.get(), ...changes })
  const field = { field: 'comment', read: () => draft.get(), change }
  async function create(content: string, { id }: Attempt) {
    sent.push(content.trim())
    stored.set(id, content)
    await deliver?.()
  }
  const open = () => renderHook(() => useUnsentText(field, create)).result.current
  const opened = open()
  const write = (text: string) => opened.write(() => text)
  return { ...opened, write, open, draft, sent, stored }
}

test.each([
  ['is there once', ['salted?'], undefined, ['salted?']],
  ['is there once with its corrections', ['Is it salted?', 'Is it salted'], undefined, ['Is it salted']],
  ['stays beside another one', ['How much?'], undefined, ['salted?', 'How much?']],
  ['stays beside one that answers another', ['salted??'], { id: 'jam' }, ['salted?', 'salted??']],
])('a comment whose answer was lost %s', async (_, changes, reply, texts) => {
  let isLost = true
  const { draft, write, send, stored } = openField(async () => {
    if (isLost) throw new Error('service-not-reached')
  })
  write('salted?')
  await send()
  expect(draft.get().content).toBe('salted?')
  isLost = false
  for (const text of changes) write(text)
  draft.set({ ...draft.get(), reply })
  await send()
  expect([...stored.values()]).toEqual(texts)
  expect(draft.get().content).toBe('')
})

/** Types in a field that is in the page, as with an input method. */
function startWord() {
  const field = document.body.appendChild(document.createElement('textarea'))
  field.focus()
  field.dispatchEvent(new Event('compositionstart', { bubbles: true }))
  return () => field.dispatchEvent(new Event('compositionend', { bubbles: true }))
}

test('a text that is typed before the last one has left its field is sent alone', async () => {
  const answer = Promise.withResolvers<void>()
  const { write, send, sent } = openField(() => answer.promise)
  write('First')
  const first = send()
  await expect.poll(() => sent).toEqual(['First'])
  const endWord = startWord()
  write('First Second')
  answer.resolve()
  await sleep(0)
  endWord()
  await Promise.all([first, send()])
  expect(sent).toEqual(['First', 'Second'])
})

test('a text that is corrected on its way is there once', async () => {
  const answer = Promise.withResolvers<void>()
  const { write, send, sent, stored } = openField(() => answer.promise)
  write('Slated?')
  const first = send()
  await expect.poll(() => sent).toEqual(['Slated?'])
  write('Salted?')
  answer.resolve()
  await first
  await send()
  expect([...stored.values()]).toEqual(['Salted?'])
})

test('a text whose button is pressed twice is sent once, also if its field was opened again meanwhile', async () => {
  const { write, send, open, sent } = openField()
  write('Once')
  startWord()()
  await Promise.all([send(), send(), open().send()])
  expect(sent).toEqual(['Once'])
})
