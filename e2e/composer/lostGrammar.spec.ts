import { expect, test } from '../accounts/journey.ts'
import { Writer } from './Writer.ts'

test.use({ expectedErrors: [/ERR_FAILED|without colours/] })

test('code gets its colours after all when their first download fails', async ({
  page,
  visitor,
  account,
}) => {
  const complaints: string[] = []
  page.on('console', (message) => {
    if (message.text().includes('without colours')) complaints.push(message.text())
  })
  await page.route('**/assets/commonGrammars-*.js', (route) => route.abort(), { times: 1 })
  await visitor.register(account)
  await page.goto('/')
  const writer = new Writer(visitor)
  await writer.write('```fn main')
  await writer.text.getByRole('combobox').click()
  await page.getByRole('option', { name: 'Rust' }).click()
  await writer.text.getByText('fn main').click()
  await expect(async () => {
    await page.keyboard.type(' ')
    await expect(writer.text.locator('.hljs-keyword')).toBeVisible({ timeout: 300 })
  }).toPass({ timeout: 15_000 })
  expect(complaints).toHaveLength(1)
})
