// Saves and opens many random notes: `npx node src/editor/markdown/roundTrip/longRun.ts 10000`.
import { findLoss } from './findLoss.ts'

const count = Number(process.argv[2] ?? 10_000)
let losses = 0
for (let seed = 1; seed <= count; seed++) {
  const loss = findLoss(seed)
  if (!loss) continue
  losses++
  console.log(loss)
}
console.log(`${count} notes, ${losses} with a loss`)
if (losses > 0) process.exitCode = 1
