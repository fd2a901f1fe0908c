import type { Page } from '@playwright/test'
import type { Note } from '../../src/contracts/notes/note.ts'
import { expect, test } from '../accounts/journey.ts'
import { Visitor } from '../accounts/Visitor.ts'
import { holdBack } from '../feed/reading.ts'
import { askElsewhere, callElsewhere, writeElsewhere } from '../notes/writing.ts'
import { openKeyboard } from './androidKeyboard.ts'
import { picture } from './picture.ts'
import { Writer } from './Writer.ts'

test.use({
  expectedErrors: [/Failed to (load resource|fetch|send content|upload)|ERR_|The device did not store/],
})

test.beforeEach(async ({ page, visitor, account }) => {
  await visitor.register(account)
  await page.goto('/')
})

/** Holds back the response to `note.create` until the returned function is called with one. */
async function holdCreate(page: Page) {
  const { promise, resolve } = Promise.withResolvers<'refuse' | 'accept'>()
  await page.route(/note\.create/, async (route) => {
    if ((await promise) === 'accept') await route.continue()
    else await route.fulfill({ status: 503, json: {} })
  })
  return resolve
}

test('a refused note and the words written since are both there', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const answer = await holdCreate(page)
  await writer.write('The first thought')
  await writer.send()
  if (visitor.isOnPhone) await writer.begin()
  await page.keyboard.type('A second ')
  answer('refuse')
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await page.keyboard.press('ControlOrMeta+z')
  await page.keyboard.type('one')
  await expect(writer.text).toHaveText(/The first thought\s*A second one/)
  await page.unroute(/note\.create/)
  await writer.send()
  await expect(writer.card('A second one')).toContainText('The first thought')
})

/** Sends a note that the service stores, though it seems not to answer. Returns the note's id. */
async function sendWithoutAnswer(writer: Writer): Promise<string> {
  const { page, visitor } = writer
  let id = ''
  await page.route(/note\.(create|update|get)/, async (route) => {
    if (id) return route.abort()
    if (/note\.get/.test(route.request().url())) return route.continue()
    const [answer] = await (await route.fetch()).json()
    id = answer.result.data.json.id
    await route.abort()
  })
  await writer.send()
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await page.unroute(/note\.(create|update|get)/)
  return id
}

test('a refused note returns above the Chinese word that is being composed', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  const { compose, insert } = await openKeyboard(page)
  const refusal = { message: 'No room', code: -32600, data: { code: 'BAD_REQUEST', httpStatus: 400 } }
  const answer = await holdBack(page, /note\.create/, (route) =>
    route.fulfill({ status: 400, json: [{ error: { json: refusal } }] }),
  )
  await writer.write('The first thought')
  await writer.send()
  await compose('ni')
  const refused = page.waitForResponse(/note\.create/)
  answer.release()
  await refused
  await page.evaluate(() => new Promise((seen) => setTimeout(seen, 200)))
  await compose('nih')
  await insert('你好')
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await expect(writer.text).toHaveText(/The first thought\s*你好/)
})

test('words of a closed tab come above the Chinese word that is being composed', async ({
  page,
  context,
  visitor,
}) => {
  const other = new Writer(new Visitor(await context.newPage(), 'en'))
  await other.page.goto('/')
  await other.write('Left in a tab')
  await other.page.waitForFunction(() => Object.values(localStorage).join().includes('Left in a tab'))
  await other.page.close()
  // A window that was reloaded needs some seconds to tell which others are closed. By then, people are writing.
  await page.addInitScript(() => {
    const { request } = navigator.locks
    const { promise: isWriting, resolve } = Promise.withResolvers<void>()
    document.addEventListener('compositionstart', () => setTimeout(resolve, 200))
    Object.defineProperty(navigator.locks, 'request', {
      async value(...asked: unknown[]) {
        if (JSON.stringify(asked[1])?.includes('ifAvailable')) await isWriting
        return Reflect.apply(request, navigator.locks, asked)
      },
    })
  })
  await page.reload()
  const writer = new Writer(visitor)
  await writer.begin()
  const { compose, insert } = await openKeyboard(page)
  await compose('ni')
  await page.waitForTimeout(1000)
  await compose('nih')
  await insert('你好')
  await expect(writer.text).toHaveText(/Left in a tab\s*你好/)
})

test('a note whose answer was lost is there once, also if it was changed before it was sent again', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Buy breas')
  await sendWithoutAnswer(writer)
  await page.reload()
  await writer.begin()
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.press('Backspace')
  await page.keyboard.type('d')
  await sendWithoutAnswer(writer)
  await page.reload()
  await writer.begin()
  await writer.text.press('ControlOrMeta+End')
  await page.keyboard.type(' today')
  await writer.send()
  await expect(writer.card('Buy bread today')).toBeVisible()
  await page.reload()
  await expect(page.getByRole('article').filter({ hasText: 'Buy' })).toHaveText([/Buy bread today/])
})

/** The only note in the list after people have sent again what came back without an answer. */
const sentAgain: { name: string; lose: (writer: Writer) => Promise<Writer>; list: RegExp }[] = [
  {
    name: 'two notes with a picture each become one with both',
    async lose(writer) {
      const { page, visitor } = writer
      const { promise: isLost, resolve: lose } = Promise.withResolvers<void>()
      await page.route(/note\.(create|get)/, async (route) => {
        if (/create/.test(route.request().url())) await route.fetch()
        await isLost
        await route.abort()
      })
      for (const animal of ['cat', 'dog']) {
        const isStored = page.waitForRequest(/note\.create/)
        await writer.write(`The ${animal}`)
        await writer.addFiles('upload-as-attachment', picture(`${animal}.png`))
        await writer.send()
        await isStored
      }
      lose()
      await expect(writer.text).toContainText('The cat')
      await expect(writer.text).toContainText('The dog')
      await expect(visitor.message('note-not-sent').first()).toBeVisible()
      await page.unroute(/note\.(create|get)/)
      return writer
    },
    list: /^The (cat|dog)\n\nThe (cat|dog) (cat|dog)\.png (cat|dog)\.png$/,
  },
  {
    name: 'a note that gets a picture before its answer is lost once more has it',
    async lose(writer) {
      await writer.write('The cat')
      await sendWithoutAnswer(writer)
      await writer.page.reload()
      await writer.begin()
      await expect(writer.text).toHaveText('The cat')
      await writer.addFiles('upload-as-attachment', picture('cat.png'))
      await expect(writer.page.locator('.composer').getByRole('button', { name: /cat\.png/ })).toBeVisible()
      await sendWithoutAnswer(writer)
      return writer
    },
    list: /^The cat cat\.png$/,
  },
  {
    name: 'a picture keeps its note, whatever is written to it now',
    async lose(writer) {
      await writer.write('The cat')
      await writer.addFiles('upload-as-attachment', picture('cat.png'))
      await sendWithoutAnswer(writer)
      await expect(writer.text).toHaveText('The cat')
      await writer.text.press('ControlOrMeta+a')
      await writer.page.keyboard.press('Delete')
      // The composer has noticed.
      await expect.poll(() => writer.storedText()).not.toContain('cat')
      await writer.page.keyboard.type('Minka on the roof')
      return writer
    },
    list: /^Minka on the roof cat\.png$/,
  },
  {
    name: 'a note that came back is there once, also on a full device',
    async lose(writer) {
      await writer.write('Buy bread')
      await writer.page.evaluate(() => {
        Storage.prototype.setItem = () => {
          throw new DOMException('Full', 'QuotaExceededError')
        }
      })
      await sendWithoutAnswer(writer)
      return writer
    },
    list: /^Buy bread$/,
  },
  {
    name: 'a note that came back is there once, also if its window was closed and another one began a note',
    async lose(writer) {
      const context = writer.page.context()
      const other = new Writer(new Visitor(await context.newPage(), 'en'))
      await other.page.goto('/')
      await writer.write('Buy bread')
      await sendWithoutAnswer(writer)
      await writer.page.close()
      await other.write('x')
      await expect.poll(() => other.storedText()).toContain('"x"')
      await other.page.keyboard.press('Backspace')
      await expect.poll(() => other.storedText()).not.toContain('"x"')
      const next = new Writer(new Visitor(await context.newPage(), 'en'))
      await next.page.goto('/')
      await next.begin()
      await expect(next.text).toHaveText('Buy bread')
      return next
    },
    list: /^Buy bread$/,
  },
]

for (const { name, lose, list } of sentAgain) {
  test(name, async ({ visitor }) => {
    const writer = await lose(new Writer(visitor))
    const { page } = writer
    await writer.text.click()
    const isSaved = page.waitForResponse(/note\.(create|update)/)
    await writer.send()
    await isSaved
    const listed = async () => {
      const { items }: { items: Note[] } = await askElsewhere(page, 'note.list')
      return items.map(({ content, attachments }) =>
        [content, ...attachments.map(({ name }) => name)].join(' '),
      )
    }
    await expect.poll(listed).toEqual([expect.stringMatching(list)])
  })
}

test('what is written in another window meanwhile makes no second note of one whose answer was lost', async ({
  page,
  context,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Buy bread')
  await sendWithoutAnswer(writer)
  const other = new Writer(new Visitor(await context.newPage(), 'en'))
  await other.page.goto('/')
  await other.write('Another thought')
  await other.send()
  await expect(other.card('Another thought')).toBeVisible()
  await page.reload()
  await writer.begin()
  await expect(writer.text).toHaveText('Buy bread')
  const answer = page.waitForResponse(/note\.(create|update)/)
  await writer.send()
  await answer
  await page.reload({ waitUntil: 'networkidle' })
  await expect(writer.card('Buy bread')).toHaveCount(1)
})

test('a note that was deleted elsewhere after its answer was lost is there when it is sent again', async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Buy bread')
  await callElsewhere(page, 'note.trash', { id: await sendWithoutAnswer(writer) })
  const stored = page.waitForResponse(
    async (response) => /note\.create/.test(response.url()) && /"trashed":false/.test(await response.text()),
  )
  await writer.send()
  await stored
  await page.reload({ waitUntil: 'networkidle' })
  await expect(writer.card('Buy bread')).toBeVisible()
})

test('what is written while the service is away waits for it', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await writer.begin()
  await page.route(/trpc|api/, (route) => route.abort('connectionrefused'))
  await page.keyboard.type('Written on the train')
  await writer.send()
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await page.unroute(/trpc|api/)
  await page.reload()
  await writer.begin()
  await expect(writer.text).toHaveText('Written on the train')
  await writer.send()
  await expect(writer.card('Written on the train')).toBeVisible()
})

test('closing the tab in the middle of a send loses nothing, and sends nothing twice', async ({
  page,
  context,
  visitor,
}) => {
  const writer = new Writer(visitor)
  const arrived = Promise.withResolvers<void>()
  await page.route(/note\.create/, async (route) => {
    if (!route.request().postData()?.includes('Arrived')) return
    await route.fetch()
    arrived.resolve()
  })
  await writer.write('Arrived without an answer')
  await writer.send()
  await arrived.promise
  await writer.write('Never arrived')
  await writer.send()
  await expect(writer.card('Never arrived')).toBeVisible()
  // Leaving the page aborts the requests that are still held back.
  await page.goto('about:blank')
  await page.close()

  const next = new Writer(new Visitor(await context.newPage(), 'en'))
  await next.page.goto('/')
  await expect(next.card('Arrived without an answer')).toHaveCount(1)
  await expect(next.visitor.message('note-not-sent')).toBeVisible()
  await next.begin()
  await expect(next.text).toHaveText('Never arrived')
  await next.send()
  await expect(next.card('Never arrived')).toHaveCount(1)
})

test('no key is lost while the editor loads on a slow device', async ({ page, context, visitor }) => {
  const devtools = await context.newCDPSession(page)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.goto('/')
  const field = page.getByRole('textbox').and(page.locator('textarea'))
  await field.click()
  let typed = ''
  for (let word = 1; word < 8 || (await field.isVisible()); word += 1) {
    typed += `word${word} `
    await page.keyboard.type(`word${word} `)
  }
  await page.keyboard.type('end')
  await expect(new Writer(visitor).text).toHaveText(`${typed}end`)
  // The next journey may get the same page.
  await devtools.detach()
})

for (const mode of ['new', 'changed']) {
  test(`a ${mode} note whose writer leaves while a picture uploads keeps its words`, {
    tag: '@phone',
  }, async ({ page, visitor }) => {
    const writer = new Writer(visitor)
    const open = async () => {
      if (mode === 'new') await writer.begin()
      else {
        await writer.choose(writer.card('Told before'), visitor.text('edit'))
        // Until then the last text on the page is that of the composer behind the dialog.
        await expect(page.getByRole('dialog')).toContainText('Told before')
      }
      await writer.text.press('ControlOrMeta+End')
    }
    await writeElsewhere(page, 'Told before')
    await page.reload()
    const { promise: isAsked, resolve: ask } = Promise.withResolvers<void>()
    await page.route('**/api/file/upload', async (route) => {
      await isAsked
      await route.continue()
    })
    const sent: string[] = []
    page.on('request', (request) => {
      if (/note\.(create|update)/.test(request.url())) sent.push(request.url())
    })
    await open()
    await page.keyboard.type('and more')
    await writer.addFiles('insert-into-content', picture('beans.png'))
    await writer.send()
    if (mode === 'changed' || visitor.isOnPhone) await page.keyboard.press('Escape')
    else await page.getByRole('link', { name: visitor.text('trash'), exact: true }).click()
    await expect(writer.text.filter({ hasText: 'and more' })).toHaveCount(0)
    ask()
    await expect(visitor.message('kept-as-draft')).toBeVisible()
    await page.goto('/')
    await open()
    await expect(writer.text).toContainText('and more')
    expect(sent).toEqual([])
  })
}

test('a note whose picture is stuck on a dead line returns after a while, and says so', {
  tag: '@phone',
}, async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  await page.clock.install()
  await page.reload()
  await page.route('**/api/file/upload', () => {})
  await writer.write('Beans are up')
  const upload = page.waitForRequest('**/api/file/upload')
  await writer.addFiles('upload-as-attachment', picture('beans.png'))
  await upload
  await writer.send()
  await expect(visitor.message('create-successfully')).toBeVisible()
  await page.clock.fastForward(60_000)
  await expect(visitor.message('note-not-sent')).toBeHidden()
  await page.clock.fastForward(60_000)
  await expect(visitor.message('note-not-sent')).toBeVisible()
  await expect(visitor.message('create-successfully')).toBeHidden()
  if (visitor.isOnPhone) await writer.begin()
  await expect(writer.text).toHaveText('Beans are up')
  await expect(
    page
      .locator('.composer')
      .getByRole('button', { name: /beans\.png/ })
      .first(),
  ).toBeVisible()
})

test('the late answer to one note leaves the next one open', async ({ page, visitor }) => {
  const writer = new Writer(visitor)
  for (const note of ['The first note', 'The second note']) await writeElsewhere(page, note)
  await page.reload()
  const { promise: isAnswered, resolve: answer } = Promise.withResolvers<void>()
  await page.route(/note\.update/, async (route) => {
    await isAnswered
    await route.continue()
  })
  const edit = async (note: string) => {
    await writer.choose(writer.card(note), visitor.text('edit'))
    await expect(writer.text).toContainText(note)
    await writer.text.press('ControlOrMeta+End')
  }
  await edit('The first note')
  await page.keyboard.type(', changed')
  await writer.send()
  await page.keyboard.press('Escape')
  await edit('The second note')
  await page.keyboard.type(' goes')
  answer()
  await expect(visitor.message('update-successfully')).toBeVisible()
  await expect(page.getByRole('dialog', { name: visitor.text('edit'), exact: true })).toBeVisible()
  await page.keyboard.type(' on')
  await expect(writer.text).toHaveText('The second note goes on')
})

test('a refused note comes back, also when an earlier one has the same words', { tag: '@phone' }, async ({
  page,
  visitor,
}) => {
  const writer = new Writer(visitor)
  await writer.write('Call mother')
  await writer.send()
  await expect(writer.card('Call mother')).toBeVisible()
  await page.reload()
  await expect(writer.card('Call mother')).toBeVisible()
  await page.route(/note\.create/, (route) => route.fulfill({ status: 503, json: {} }))
  await writer.write('Call mother')
  await writer.send()
  await expect(visitor.message('note-not-sent')).toBeVisible()
  if (visitor.isOnPhone) await writer.begin()
  await expect(writer.text).toHaveText('Call mother')
})

test('an editor whose code was lost comes when somebody wants to write', async ({ page, visitor }) => {
  await page.route('**/assets/editor-*.js', (route) => route.abort())
  await page.reload()
  const field = page.getByRole('textbox').and(page.locator('textarea'))
  // As soon as it is there, and before anything else has loaded.
  await field.focus()
  await expect(visitor.message('editor-not-loaded')).toBeVisible()
  await page.keyboard.type('Still 3*9,00 and 2*7,50')
  for (const _letter of 'and 2*7,50') await page.keyboard.press('ArrowLeft')
  await page.unroute('**/assets/editor-*.js')
  await field.blur()
  await field.focus()
  const { text } = new Writer(visitor)
  await expect(text).toHaveText('Still 3*9,00 and 2*7,50')
  await page.keyboard.type('euros ')
  await expect(text).toHaveText('Still 3*9,00 euros and 2*7,50')
})

test('what is typed while the editor is missing is the same after the reload that its message offers', async ({
  page,
  visitor,
}) => {
  const typed = '3*9,00 and 2*7,50, C:\\Users\\me\\.ssh'
  await page.route('**/assets/editor-*.js', (route) => route.abort())
  await page.reload()
  const field = page.getByRole('textbox').and(page.locator('textarea'))
  await field.focus()
  await page.keyboard.type(typed)
  await expect(field).toHaveValue(typed)
  await Promise.all([page.waitForEvent('load'), visitor.button('reload-page').click()])
  await page.unroute('**/assets/editor-*.js')
  await field.focus()
  await expect(new Writer(visitor).text).toHaveText(typed)
})
