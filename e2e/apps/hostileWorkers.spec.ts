import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

test.use({ expectedErrors: [sandboxNotice] })

/** A worker that runs this code when its page opens. */
const worker = (code: string) => `
  let head
  const send = (message) => postMessage({ ...head, ...message })
  const ask = (requestId, method, payload) => new Promise((resolve) => {
    addEventListener('message', ({ data }) => data.requestId === requestId && resolve(data.result))
    send({ kind: 'request', requestId, method, payload })
  })
  const draw = (text, more = []) => ask('draw-' + Math.random(), 'ui.render', { view: {
    uiVersion: '1.0.0', tokenVersion: '1.0.0', viewId: 'the-view', revision: 0,
    root: { id: 'the-root', type: 'stack', children: [{ id: 'the-text', type: 'text', text }, ...more] },
  } })
  addEventListener('message', async ({ data }) => {
    head = { protocol: data.protocol, sessionId: data.sessionId }
    if (data.event === 'runtime.activate') send({ kind: 'event', event: 'runtime.activated', payload: null })
    if (data.event === 'ui.event') onPress()
    if (data.kind !== 'request') return
    await open()
    send({ kind: 'response', requestId: data.requestId, ok: true, result: null })
  })
  ${code}`

test('an App that loops for ever is ended, while the user types on', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await page.goto(
    await apps.installHostile('loop', worker('const open = () => draw("Wait").then(() => { for (;;); })')),
  )
  await expect(page.getByText('Wait')).toBeVisible()
  await page.keyboard.press('ControlOrMeta+k')
  const search = page.getByRole('combobox', { name: visitor.text('global-search') })
  await search.pressSequentially('beans', { delay: 100 })
  await expect(search).toHaveValue('beans')
  await page.keyboard.press('Escape')
  await expect(page.getByRole('alert')).toHaveText(visitor.text('operation-failed'))
  await expect(page.getByText('Wait')).toBeHidden()
  await expect(visitor.button('retry')).toBeVisible()
})

test('people read that a button of an App has failed', async ({ page, visitor, account, apps }) => {
  await visitor.register(account)
  const code = `
    const open = () => draw('Beans', [{ id: 'the-button', type: 'button', label: 'Sow', onPress: 'press-sow' }])
    const onPress = () => send({ kind: 'event', event: 'app.failed', payload: 'INTERNAL' })`
  await page.goto(await apps.installHostile('failing', worker(code)))
  await page.getByRole('button', { name: 'Sow' }).click()
  await expect(page.getByText(`Beans: ${visitor.text('operation-failed')}`)).toBeVisible()
})

test('an App may ask three questions, and a slow answer does not end it', async ({
  page,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  const answered: string[] = []
  page.on('dialog', async (dialog) => {
    // Longer than an App may take for a command.
    if (answered.length === 0) await new Promise((resolve) => setTimeout(resolve, 17_000))
    await dialog.accept()
    answered.push(dialog.message())
  })
  const code = `
    const button = { id: 'the-button', type: 'button', label: 'More', onPress: 'press-more' }
    const count = async () => {
      let yes = 0
      for (let i = 0; i < 10; i++) if (await ask('ask-' + Math.random(), 'host.confirm', { messageKey: 'title' })) yes++
      await draw('Agreed to ' + yes, [button])
    }
    const [open, onPress] = [count, count]`
  await page.goto(await apps.installHostile('questions', worker(code)))
  await expect(page.getByText('Agreed to 3')).toBeVisible({ timeout: 40_000 })
  expect(answered).toEqual(Array(3).fill('Beans: Beans'))
  await page.getByRole('button', { name: 'More' }).click()
  await expect.poll(() => answered.length).toBe(6)
})
