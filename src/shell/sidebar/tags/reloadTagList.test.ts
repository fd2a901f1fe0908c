import { expect, test, vi } from 'vitest'
import { QuenzoStore } from '../../../stores/notes/QuenzoStore.ts'
import { RootStore } from '../../../stores/RootStore.ts'
import { ToastPlugin } from '../../../stores/toasts/Toast.ts'
import { fakeProcedures } from '../../../transport/testProcedures.ts'
import { reloadTagList } from './reloadTagList.ts'

test('a tag that appears while the tags load is there after one more load', async () => {
  const tag = (path: string) => ({ id: path, path, name: path, icon: null, sortOrder: 0 })
  const first = Promise.withResolvers<object[]>()
  const answers = [first.promise, [tag('old'), tag('young')]]
  const calls = fakeProcedures({ 'tag.tree': () => answers.shift() })

  const loads = [reloadTagList()]
  await vi.waitFor(() => expect(calls).toHaveLength(1))
  loads.push(reloadTagList(), reloadTagList())
  first.resolve([tag('old')])
  await Promise.all(loads)

  expect(RootStore.Get(QuenzoStore).tagList.value?.pathTags).toEqual(['old', 'young'])
  expect(calls).toHaveLength(2)
})

test('nobody is told that tags are out of reach, which nobody has asked for', async () => {
  const tell = vi.spyOn(RootStore.Get(ToastPlugin), 'error')
  fakeProcedures({ 'tag.tree': () => Promise.reject(new Error('service-not-reached')) })
  await reloadTagList()
  expect(tell).not.toHaveBeenCalled()
})
