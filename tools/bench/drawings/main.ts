// Scrolls past notes with formulas, diagrams, mind maps and charts, and draws them.
import { buildClient } from '../../buildClient.ts'
import { longest, reportTasks, runs, scrollFirstPages, withNotes } from '../feed/firstPages.ts'
import { awaitDrawings, scroll } from '../feed/longFeed.ts'
import { notesWithDrawings } from '../feed/sampleNotes.ts'
import { taskLengths } from '../feed/taskLengths.ts'
import { percentile } from '../percentile.ts'
import { report } from '../report.ts'

await buildClient()
await withNotes(notesWithDrawings(300), async (browser, service) => {
  const unloaded: number[][] = []
  const drawing: number[][] = []
  const loaded: number[][] = []
  const empty: number[] = []
  for (let run = 0; run < runs; run++) {
    const { page, tasks, close } = await scrollFirstPages(browser, service)
    unloaded.push(tasks)
    drawing.push(await taskLengths(browser, page, () => awaitDrawings(page)))
    loaded.push(await taskLengths(browser, page, async () => void empty.push((await scroll(page, 80)).empty)))
    await close()
  }
  console.log('Notes with formulas, diagrams, mind maps and charts')
  reportTasks('while scrolling past them', unloaded)
  reportTasks('the same once their code is loaded', loaded)
  report('  blank part of the screen', Math.max(...empty), 10, '%')
  // Their libraries initialise and draw in one task.
  report('  longest task when they are drawn', percentile(drawing.map(longest), 50))
})
