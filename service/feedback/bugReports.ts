import type { z } from 'zod'
import type { bugReportInputs } from '../../src/contracts/feedback/feedbackInputs.ts'
import type { Database } from '../database/openDatabase.ts'
import { readDataFolder } from '../database/readDataFolder.ts'

type BugReport = z.output<typeof bugReportInputs.create>

/** Sent again after a lost answer, it is there once, with its last words. */
export async function saveBugReport(
  database: Database,
  ownerId: string,
  { id, message, logs, url, userAgent }: BugReport,
) {
  const report = {
    sentAs: id ?? null,
    message,
    url: url ?? null,
    userAgent: userAgent ?? null,
    logsJson: JSON.stringify(logs ?? []),
  }
  await database
    .insertInto('bugReport')
    .values({ ...report, ownerId, createdAt: Date.now() })
    // The first logs are those of the problem.
    .onConflict((conflict) => conflict.columns(['ownerId', 'sentAs']).doUpdateSet({ message }))
    .execute()
  // Otherwise the administrator would never hear of it.
  console.log('Somebody has reported a problem. To read it: npm run reports')
}

interface StoredReport extends Required<Pick<BugReport, 'message' | 'logs' | 'url' | 'userAgent'>> {
  /** The reporter's address. */
  email: string
  createdAt: number
}

/** The reports in a service's data folder, newest first. */
export const newestReports = (dataFolder: string, count = 5): StoredReport[] =>
  readDataFolder(
    dataFolder,
    `SELECT message, url, userAgent, logsJson, bugReport.createdAt, email
     FROM bugReport JOIN user ON user.id = ownerId ORDER BY bugReport.id DESC LIMIT ?`,
    count,
  ).map((row) => ({
    email: String(row.email),
    message: String(row.message),
    url: String(row.url ?? ''),
    userAgent: String(row.userAgent ?? ''),
    logs: JSON.parse(String(row.logsJson)),
    createdAt: Number(row.createdAt),
  }))
