import { setAdministrator } from '../../service/accounts/administrators.ts'
import { openDatabase } from '../../service/database/openDatabase.ts'
import { expect, test } from './journey.ts'

test('an administrator has old notes archived, after as many days as chosen', async ({
  page,
  visitor,
  account,
  service,
}) => {
  await visitor.register(account)
  const database = openDatabase(service.dataFolder)
  await setAdministrator(database, account.email, true)
  await database.destroy()
  await page.goto('/settings?tab=task')
  const days = page.getByRole('spinbutton')
  const archiving = page.getByRole('switch', { name: visitor.text('schedule-archive-quenzo') })
  await expect(days).toHaveValue('90')
  await archiving.click()
  await expect(archiving).toBeChecked()
  await days.fill('')
  await days.fill('120')
  await expect(visitor.message('operation-success')).toBeVisible()
  await page.reload()
  await expect(archiving).toBeChecked()
  await expect(days).toHaveValue('120')
})
