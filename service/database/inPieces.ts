import { setTimeout } from 'node:timers/promises'
import type { Database } from './openDatabase.ts'

/** Milliseconds of work until others are answered. A single step may take longer. */
const pieceTime = 50

/** Milliseconds for others. A request takes several turns of the event loop, and would wait for a piece in each. */
const pause = 10

/**
 * Repeats a step until it returns false: a change of ten thousand notes in a single transaction would hold up everybody. If
 * the service ends in the middle, the steps so far are kept. `finishPiece` runs at the end of each transaction.
 */
export async function inPieces(
  database: Database,
  step: (transaction: Database) => Promise<boolean>,
  finishPiece?: (transaction: Database) => Promise<unknown>,
) {
  let isOver = false
  while (!isOver) {
    await database.transaction().execute(async (transaction) => {
      const end = performance.now() + pieceTime
      while (!isOver && performance.now() < end) isOver = !(await step(transaction))
      await finishPiece?.(transaction)
    })
    if (!isOver) await setTimeout(pause)
  }
}

/** Changes rows one by one, the last first. Others may have changed them since they were listed. */
export const eachInPieces = <Row>(
  database: Database,
  rows: Row[],
  change: (transaction: Database, row: Row) => Promise<unknown>,
  finishPiece?: (transaction: Database) => Promise<unknown>,
) =>
  inPieces(
    database,
    async (transaction) => {
      const row = rows.pop()
      if (row !== undefined) await change(transaction, row)
      return row !== undefined
    },
    finishPiece,
  )
