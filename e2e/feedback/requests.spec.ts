import type { Page, Route } from '@playwright/test'
import { setAdministrator } from '../../service/accounts/administrators.ts'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { expect, newAccount, test } from '../accounts/journey.ts'
import type { Visitor } from '../accounts/Visitor.ts'
import { picture } from '../composer/picture.ts'
import { holdBack, holdBackToLose } from '../feed/reading.ts'
import { callElsewhere, writeElsewhere } from '../notes/writing.ts'

async function openBoard(page: Page, visitor: Visitor) {
  await page.goto('/')
  await visitor.showSidebar()
  await visitor.button('feature-request-heading').click()
}

test('a request is voted and commented on by others, planned and hidden', async ({
  page,
  visitor,
  account,
  service,
}) => {
  const title = `Longest notes first ${account.email}`
  await visitor.register(account)
  await writeElsewhere(page, 'Sow the beans')
  await openBoard(page, visitor)
  await visitor.button('feature-request-submit').click()
  await visitor.field('feature-request-title-label').fill(title)
  await visitor.field('feature-request-description-label').fill('I scroll too much')
  // A press beside the board costs no word.
  await page.keyboard.press('Escape')
  await expect(visitor.button('feature-request-submit')).toBeHidden()
  await visitor.button('feature-request-heading').click()
  await visitor.button('feature-request-submit').click()
  await expect(visitor.field('feature-request-title-label')).toHaveValue(title)
  // Nor does the search, whose hits open in front of the board.
  await page.keyboard.press('ControlOrMeta+k')
  await page.getByRole('combobox', { name: visitor.text('global-search') }).fill('beans')
  await expect(page.getByRole('option', { name: 'Sow the beans' })).toBeVisible()
  await page.keyboard.press('Enter')
  await expect(visitor.button('feature-request-publish')).toBeHidden()
  await expect(page.getByRole('main').getByText('Sow the beans')).toBeVisible()
  await visitor.button('feature-request-heading').click()
  await visitor.button('feature-request-submit').click()
  await expect(visitor.field('feature-request-title-label')).toHaveValue(title)
  // Nor does a picture that arrives while people write.
  const written = Promise.withResolvers<void>()
  await page.route(/file\/upload/, async (route) => {
    await written.promise
    await route.continue()
  })
  await page.locator('.request-board input[type="file"]').setInputFiles(picture('beans.png'))
  const description = visitor.field('feature-request-description-label')
  await description.fill('I scroll too much, every day')
  await expect(visitor.button('feature-request-publish')).toBeDisabled()
  written.resolve()
  await expect(page.getByAltText('beans.png')).toBeVisible()
  await expect(description).toHaveValue('I scroll too much, every day')
  // Nor does the end of the page.
  await openBoard(page, visitor)
  await visitor.button('feature-request-submit').click()
  await expect(description).toHaveValue('I scroll too much, every day')
  await expect(page.getByAltText('beans.png')).toBeVisible()
  await visitor.button('feature-request-publish').click()
  await expect(page.getByRole('dialog', { name: title })).toBeVisible()

  await visitor.register(newAccount())
  await openBoard(page, visitor)
  await page.getByRole('button', { name: title }).click()
  const image = page.getByAltText('beans.png')
  await expect.poll(() => image.evaluate((shown: HTMLImageElement) => shown.naturalWidth)).toBe(8)
  await page.getByRole('button', { name: visitor.text('feature-request-upvote') }).click()
  const votes = visitor.text('feature-request-vote-breakdown', { upvotes: '1', downvotes: '0' })
  await expect(page.getByText(votes)).toBeVisible()
  await visitor.field('feature-request-comment-placeholder').fill('So do I')
  await openBoard(page, visitor)
  await page.getByRole('button', { name: title }).click()
  await expect(visitor.field('feature-request-comment-placeholder')).toHaveValue('So do I')
  await visitor.button('feature-request-comment-submit').click()
  await expect(page.getByText('So do I')).toBeVisible()
  await expect(visitor.button('feature-request-hide')).toBeHidden()

  const administrator = newAccount()
  await visitor.register(administrator)
  const database = openDatabase(service.dataFolder)
  await setAdministrator(database, administrator.email, true)
  await database.destroy()
  await openBoard(page, visitor)
  await page.getByRole('button', { name: title }).click()
  await page.getByRole('combobox', { name: visitor.text('feature-request-roadmap-status') }).click()
  await page.getByRole('option', { name: visitor.text('feature-request-roadmap-planned') }).click()
  await visitor.button('feature-request-back-to-list').click()
  await page.getByRole('tab', { name: visitor.text('feature-request-roadmap') }).click()
  const planned = page.getByRole('region', { name: visitor.text('feature-request-roadmap-planned') })
  await planned.getByRole('button', { name: title }).click()
  await visitor.button('feature-request-hide').click()
  const question = page.getByRole('dialog', { name: visitor.text('feature-request-hide') })
  await question.getByRole('button', { name: visitor.text('feature-request-hide') }).click()
  await expect(planned).toBeVisible()
  await expect(page.getByRole('button', { name: title })).toBeHidden()
  await page.getByRole('tab', { name: visitor.text('feature-request-all') }).click()
  await expect(visitor.button('next-page')).toBeVisible()
  await expect(page.getByRole('button', { name: title })).toBeHidden()
})

test('a request that is being written stays when the one before is published at last', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  await openBoard(page, visitor)
  const description = visitor.field('feature-request-description-label')
  await visitor.button('feature-request-submit').click()
  await visitor.field('feature-request-title-label').fill(`Tide tables ${account.email}`)
  await description.fill('Beside each day')
  const publishing = await holdBack(page, /featureRequest\.create/)
  await visitor.button('feature-request-publish').click()
  await publishing.asked
  await visitor.button('cancel').click()
  await visitor.button('feature-request-submit').click()
  await description.fill('A theme like')
  const published = page.waitForResponse(/featureRequest\.create/)
  publishing.release()
  await published
  await expect(visitor.message('operation-success')).toBeVisible()
  await description.pressSequentially(' the harbour at night')
  await expect(description).toHaveValue('A theme like the harbour at night')
})

test.describe(() => {
  test.use({ expectedErrors: [/featureRequest\.(?:comments\.)?create/] })

  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }

  test('a comment that is sent again after a reload is there once, and counts once', async ({
    page,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    const title = `Tide tables ${account.email}`
    const request = { title, description: 'Beside each day', category: 'ENHANCEMENT', attachmentIds: [] }
    await callElsewhere(page, 'featureRequest.create', request)
    await openBoard(page, visitor)
    await page.getByRole('button', { name: title }).click()
    const comment = visitor.field('feature-request-comment-placeholder')
    await comment.fill('Please')
    await page.route(/featureRequest\.comments\.create/, loseAnswer, { times: 2 })
    const failure = page.waitForEvent('requestfailed')
    await visitor.button('feature-request-comment-submit').click()
    await failure
    await openBoard(page, visitor)
    await page.getByRole('button', { name: title }).click()
    await expect(page.getByRole('listitem').filter({ hasText: 'Please' })).toBeVisible()
    await expect(comment).toHaveValue('Please')
    await visitor.button('feature-request-comment-submit').click()
    await expect(comment).toHaveValue('')
    const count = page.getByRole('heading', { name: visitor.text('feature-request-comments') })
    await expect(count).toHaveText(/ 1$/)
    await expect(page.getByRole('listitem').filter({ hasText: 'Please' })).toHaveCount(1)
  })

  test('a request in place of one whose answer was lost leaves that one on the board', async ({
    page,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await openBoard(page, visitor)
    const [lost, next] = [`Tide tables ${account.email}`, `Harbour theme ${account.email}`]
    const title = visitor.field('feature-request-title-label')
    const description = visitor.field('feature-request-description-label')
    await visitor.button('feature-request-submit').click()
    await title.fill(lost)
    await description.fill('Beside each day of the calendar')
    await page.route(/featureRequest\.create/, loseAnswer, { times: 2 })
    await visitor.button('feature-request-publish').click()
    await expect(page.getByRole('alert')).toBeVisible()
    await title.fill(next)
    await description.fill('With its lights at night')
    await visitor.button('feature-request-publish').click()
    await expect(visitor.button('feature-request-publish')).toBeHidden()
    await openBoard(page, visitor)
    await expect(page.getByRole('button', { name: next })).toBeVisible()
    await expect(page.getByRole('button', { name: lost })).toBeVisible()
  })

  test('a request that fails after its form was left says so, and is still there', async ({
    page,
    visitor,
    account,
  }) => {
    await visitor.register(account)
    await openBoard(page, visitor)
    await visitor.button('feature-request-submit').click()
    const title = visitor.field('feature-request-title-label')
    await title.fill('Tide tables')
    await visitor.field('feature-request-description-label').fill('Beside each day')
    const publishing = await holdBackToLose(page, /featureRequest\.create/)
    await visitor.button('feature-request-publish').click()
    await publishing.asked
    await visitor.button('cancel').click()
    publishing.release()
    await expect(visitor.message('feature-request-publish-error')).toBeVisible()
    await visitor.button('feature-request-submit').click()
    await expect(title).toHaveValue('Tide tables')
  })
})

test('people vote for the next request while their last vote is on its way', async ({
  page,
  visitor,
  account,
}) => {
  await visitor.register(account)
  const titles = [`Maps ${account.email}`, `Tides ${account.email}`]
  for (const title of titles) {
    const request = { title, description: 'For long walks', category: 'OTHER', attachmentIds: [] }
    await callElsewhere(page, 'featureRequest.create', request)
  }
  await openBoard(page, visitor)
  const upvotes = titles.map((title) =>
    page
      .getByRole('listitem')
      .filter({ hasText: title })
      .getByRole('button', { name: visitor.text('feature-request-upvote') }),
  )
  const voting = await holdBack(page, /featureRequest\.vote/)
  for (const upvote of upvotes) await upvote.click()
  voting.release()
  for (const upvote of upvotes) await expect(upvote).toHaveAttribute('aria-pressed', 'true')
})
