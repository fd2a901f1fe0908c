import { expect } from '../accounts/journey.ts'
import { sandboxNotice, test } from './appOwner.ts'

// The sandbox reports each link that it has refused.
test.use({ expectedErrors: [new RegExp(`${sandboxNotice.source}|allow-popups`)] })

const page = `<html><body>
  <input aria-label="Name">
  <a href="#two">Second part</a>
  <a href="two.html">Another file</a>
  <a href="/">Another page</a>
  <svg height="20"><a xlink:href="/"><text y="15">Drawing</text></a></svg>
  <a href="https://example.org/silent">Silent</a>
  <a href="https://example.org/beans">Beans</a>
  <script>document.querySelector('[href*=silent]').addEventListener('click', (event) => event.stopPropagation())</script>
  <div style="height: 3000px"></div>
  <h2 id="two">Two</h2><a href="#top">Up</a>
</body></html>`

test('links in an App scroll, open a site after a question, and never replace the App', async ({
  page: tab,
  visitor,
  account,
  apps,
}) => {
  await visitor.register(account)
  await tab.goto(await apps.installHostileView('links', page))
  const view = tab.locator('.view-page iframe').contentFrame()
  const press = (name: string) => view.getByRole('link', { name }).click()
  await view.getByLabel('Name').fill('Ann')
  await press('Second part')
  await expect(view.getByRole('heading', { name: 'Two' })).toBeInViewport()
  await press('Up')
  await expect(view.getByLabel('Name')).toBeInViewport()
  await view.getByText('Drawing').click()
  for (const name of ['Another file', 'Another page', 'Silent', 'Beans']) await press(name)
  const question = { app: 'Beans', address: 'https://example.org/beans' }
  const bar = tab.getByRole('status').filter({ hasText: 'Beans' })
  await expect(bar).toHaveText(visitor.text('app-wants-to-open', question))
  await expect(view.getByLabel('Name')).toHaveValue('Ann')
  expect(tab.context().pages()).toHaveLength(1)
})
