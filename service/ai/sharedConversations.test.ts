import { expect, test } from 'vitest'
import { FileTickets } from '../publishing/fileTickets.ts'
import { readSecretKey } from '../secretKey.ts'
import { startService } from '../testService.ts'
import { ask, call, get, question } from './chat/testChat.ts'

const service = await startService({ hasDemoModel: true })

test('a shared conversation shows what it held then, with its pictures, until the link is withdrawn', async () => {
  const ada = await service.visitor().signUp('share@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId: id } = await ask(ada, { messages: [question('look', picture)] })
  const { shareToken: shareId } = await call(ada, 'conversation.setShare', { id, shared: true })
  await ask(ada, { conversationId: id, messages: [question('my secret')] })

  const reader = service.visitor()
  // Its owner copies the link once more.
  expect(await call(ada, 'conversation.setShare', { id, shared: true })).toEqual({
    shareToken: shareId,
    isNew: false,
  })
  const { messages, account } = await get(reader, 'conversation.publicDetail', { shareId })
  expect(account.name).toBe('share')
  expect(messages).toHaveLength(2)
  await call(ada, 'conversation.setShare', { id, shared: true, isRenewed: true })
  expect((await get(reader, 'conversation.publicDetail', { shareId })).messages).toHaveLength(4)
  const address = messages[0].parts[1].url
  expect(await (await reader.fetch(address)).text()).toBe('pixels')
  await call(ada, 'conversation.setShare', { id, shared: false })
  expect((await reader.fetch(address)).status).toBe(401)
})

test('a question that names the file of somebody else opens it for nobody', async () => {
  const ada = await service.visitor().signUp('diary@example.com')
  const form = new FormData()
  form.set('file', new File(['diary'], 'diary.txt'))
  const { filePath: url } = await (await ada.fetch('/api/file/upload', { method: 'POST', body: form })).json()
  const eve = await service.visitor().signUp('reader@example.com')
  const stolen = { type: 'file' as const, mediaType: 'text/plain', filename: 'diary.txt', url }
  const { conversationId: id } = await ask(eve, { messages: [question('look', stolen)] })
  const { shareToken: shareId } = await call(eve, 'conversation.setShare', { id, shared: true })
  const { messages } = await get(service.visitor(), 'conversation.publicDetail', { shareId })
  expect(messages[0].parts[1].url).toBe(url)

  // Links were signed for such files before, and must end too.
  const ticket = new FileTickets(readSecretKey(service.dataFolder)).pathWithTicket(url, shareId)
  expect((await service.visitor().fetch(ticket)).status).toBe(401)
})

test('a deleted conversation and its link are gone at once, and both come back when that is undone', async () => {
  const ada = await service.visitor().signUp('undo@example.com')
  const { conversationId: id } = await ask(ada, { messages: [question('keep me')] })
  const { shareToken: shareId } = await call(ada, 'conversation.setShare', { id, shared: true })
  const before = await get(ada, 'conversation.get', { id })
  await call(ada, 'conversation.deleteMany', { ids: [id] })
  const gone = 'This conversation does not exist.'
  expect(await call(ada, 'conversation.list')).toEqual([])
  expect(await get(ada, 'conversation.get', { id })).toBe(gone)
  expect(await get(service.visitor(), 'conversation.publicDetail', { shareId })).toBe(gone)
  expect((await ask(ada, { conversationId: id, messages: [question('more')] })).response.status).toBe(404)

  const eve = await service.visitor().signUp('undoer@example.com')
  await call(eve, 'conversation.restore', { ids: [id] })
  expect(await get(ada, 'conversation.get', { id })).toBe(gone)
  await call(ada, 'conversation.restore', { ids: [id] })
  expect(await get(ada, 'conversation.get', { id })).toEqual(before)
  expect(await get(service.visitor(), 'conversation.publicDetail', { shareId })).toMatchObject({ id })
})

test('nobody changes, reads or uses what belongs to another account', async () => {
  const ada = await service.visitor().signUp('owner@example.com')
  const eve = await service.visitor().signUp('thief@example.com')
  const url = `data:image/png;base64,${Buffer.from('pixels').toString('base64')}`
  const picture = { type: 'file' as const, mediaType: 'image/png', filename: 'a.png', url }
  const { conversationId: id } = await ask(ada, { messages: [question('look', picture)] })
  const form = { name: 'Mine', description: '', icon: 'sparkles', prompt: 'my secret prompt' }
  const tool = await call(ada, 'aiRecipe.create', form)
  const before = await get(ada, 'conversation.get', { id })

  const refused = 'This conversation does not exist.'
  for (const [procedure, input] of Object.entries({
    'conversation.rename': { id, title: 'Eve' },
    'conversation.setPinned': { id, pinned: true },
    'conversation.setShare': { id, shared: true },
    'conversation.moveToGroup': { ids: [id], groupId: null },
    'conversation.followups': { id },
    'conversation.persistPartial': { id, cloudTurnId: before.messages[1].id.slice(2), content: 'Eve' },
  })) {
    expect(await call(eve, procedure, input), procedure).toBe(refused)
  }
  await call(eve, 'conversation.delete', { id })
  await call(eve, 'conversation.reorder', { ids: [id] })
  const questionId = before.messages[0].id
  await call(eve, 'conversation.replaceQuestions', { questionId, replaces: [questionId] })
  await call(eve, 'aiRecipe.delete', { id: tool.id })
  const copy = { ...form, id: tool.id, name: 'Eve' }
  expect(await call(eve, 'aiRecipe.create', copy)).toBe('This tool does not exist.')
  expect(await get(ada, 'conversation.get', { id })).toEqual(before)
  // Sent again after a lost answer, it is there once.
  await call(ada, 'aiRecipe.create', { ...form, id: tool.id })
  expect((await call(ada, 'aiRecipe.catalog')).custom).toEqual([tool])

  const stolenTool = { source: 'custom' as const, id: tool.id }
  expect((await ask(eve, { messages: [question('/echo')], aiTool: stolenTool })).response.status).toBe(404)
  const stolenPicture = { ...picture, url: before.messages[0].parts[1].url }
  expect((await ask(eve, { messages: [question('/echo', stolenPicture)] })).text).not.toContain('[a picture]')
  expect((await eve.fetch(stolenPicture.url)).status).toBeGreaterThan(400)
})
