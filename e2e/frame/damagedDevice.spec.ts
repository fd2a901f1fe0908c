import { expect, test } from '../accounts/journey.ts'
import { Writer } from '../composer/Writer.ts'
import { writeElsewhere } from '../notes/writing.ts'

/** The owner of the other values, and marks whose mere presence counts. */
const marks = /^(quenzoDeviceOwner|quenzoSign(InBegun|OutDue))$/

test('the page opens whatever stands in the storage of the device', { tag: '@phone' }, async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await page.addInitScript(() => {
    const { getItem } = Storage.prototype
    const read = new Set<string>()
    Object.assign(window, { read })
    Storage.prototype.getItem = function (key) {
      if (this === localStorage) read.add(key)
      return getItem.call(this, key)
    }
  })
  const keysOf = async (path: string) => {
    await page.goto(path, { waitUntil: 'networkidle' })
    return page.evaluate(() => [...(Reflect.get(window, 'read') as Set<string>)])
  }
  const keys = new Set([...(await keysOf('/')), ...(await keysOf('/ai'))])
  const values = [...keys].filter((key) => !marks.test(key))
  expect(values).toEqual(expect.arrayContaining(['offlineNotes', 'sidebar-order', 'quenzoToken']))
  for (const odd of ['{}', '"', '7', '[7]', '[null]', '[{}]', '{"order":null}']) {
    await page.evaluate(
      ([keys, odd]) => {
        for (const key of keys) localStorage.setItem(key, odd)
      },
      [values, odd] as const,
    )
    await page.goto('/')
    await new Writer(visitor).begin()
    await expect(new Writer(visitor).text, odd).toBeFocused()
  }
})

test.describe(() => {
  test.use({ expectedErrors: [/TypeError|render error|status of 404/] })

  test('a stored list that cannot be shown fails only once', async ({ page, visitor, account }) => {
    await visitor.register(account)
    await writeElsewhere(page, 'Sow the beans')
    await page.goto('/')
    const card = new Writer(visitor).card('Sow the beans')
    await expect(card).toBeVisible()
    // The list is stored once the page has nothing else to do.
    await page.waitForTimeout(2000)
    await page.goto('/robots.txt')
    await page.evaluate(async () => {
      const answer = <Result>(request: IDBRequest<Result>) =>
        new Promise<Result>((resolve) => {
          request.onsuccess = () => resolve(request.result)
        })
      const database = await answer(indexedDB.open('quenzo-feed'))
      const store = database.transaction('note-lists', 'readwrite').objectStore('note-lists')
      const [user = ''] = await answer(store.getAllKeys())
      const entry = await answer(store.get(user))
      for (const { state } of entry.clientState.queries) state.data.pages[0].items = [null]
      await answer(store.put(entry, user))
    })
    await page.goto('/')
    await visitor.button('reload').click()
    await expect(card).toBeVisible()
  })
})
