// Runs all checks. Those that need no build run in parallel with it; the last line is the sum.
import { spawn } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { relative } from 'node:path'
import { stripVTControlCharacters } from 'node:util'
import { requireChromium } from './requireChromium.ts'

interface Result {
  passed: number
  /** Names of the failed tests. */
  failed: string[]
  /** Names of the tests that passed at their second try, with the failure of the first. */
  retried?: string[]
  /** What else the last lines say. */
  remark?: string
}

interface UnitReport {
  numPassedTests: number
  testResults: {
    name: string
    assertionResults: { title: string; status: string; failureMessages: string[] }[]
  }[]
}

interface JourneyRun {
  projectName: string
  status: 'expected' | 'unexpected' | 'flaky' | 'skipped'
  results: { error?: { message?: string } }[]
}

interface JourneySuite {
  suites?: JourneySuite[]
  specs?: { file: string; title: string; tests: JourneyRun[] }[]
}

const reports = '.cache/reports'

interface Run {
  isGood: boolean
  output: string
}

/** Prints the output of a failed step when it has ended: the output of parallel steps would mix. */
function run(title: string, command: string, env: Record<string, string> = {}): Promise<Run> {
  const begin = Date.now()
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, ...env } })
    const output: Buffer[] = []
    child.stdout.on('data', (chunk) => output.push(chunk))
    child.stderr.on('data', (chunk) => output.push(chunk))
    child.on('close', (status) => {
      const seconds = ((Date.now() - begin) / 1000).toFixed(1)
      console.log(`${status === 0 ? '✓' : '✗'} ${title} (${seconds} s)`)
      const text = Buffer.concat(output).toString()
      if (status !== 0) console.log(text)
      resolve({ isGood: status === 0, output: text })
    })
  })
}

/** A check without tests of its own. */
async function check(title: string, command: string): Promise<Result> {
  return (await run(title, command)).isGood ? { passed: 1, failed: [] } : { passed: 0, failed: [title] }
}

/** English fills in for missing translations, so they fail nothing. */
async function texts(): Promise<Result> {
  const { isGood, output } = await run('texts', 'node tools/texts.ts')
  const remark = /^Texts that wait for translations.*$/m.exec(output)?.[0]
  return { passed: isGood ? 1 : 0, failed: isGood ? [] : ['texts'], remark }
}

/** A test runner. One that crashed before its report counts as a failure. */
async function suite(title: string, command: string, count: (report: string) => Result): Promise<Result> {
  const file = `${reports}/${title}.json`
  const { isGood } = await run(title, command.replace('REPORT', file), { PLAYWRIGHT_JSON_OUTPUT_NAME: file })
  try {
    const result = count(readFileSync(file, 'utf8'))
    return isGood || result.failed.length > 0 ? result : { ...result, failed: [title] }
  } catch {
    return { passed: 0, failed: [title] }
  }
}

const firstLine = (text = '') => stripVTControlCharacters(text).split('\n')[0]

// Half of the processors, since the journeys take longer and run beside them.
const unitTests = () =>
  suite(
    'unit',
    'vitest run --maxWorkers=50% --reporter=default --reporter=json --outputFile=REPORT',
    (report) => {
      const { numPassedTests, testResults }: UnitReport = JSON.parse(report)
      const tests = testResults.flatMap(({ name: file, assertionResults }) =>
        assertionResults.map(({ title, status, failureMessages }) => ({
          name: `${relative('.', file)}: ${title}`,
          isFailed: status === 'failed',
          failure: failureMessages[0],
        })),
      )
      return {
        passed: numPassedTests,
        failed: tests.filter(({ isFailed }) => isFailed).map(({ name }) => name),
        retried: tests
          .filter(({ isFailed, failure }) => !isFailed && failure)
          .map(({ name, failure }) => `${name}\n    ${firstLine(failure)}`),
      }
    },
  )

interface Journey extends JourneyRun {
  name: string
}

const journeysIn = ({ suites = [], specs = [] }: JourneySuite): Journey[] => [
  ...specs.flatMap(({ file, title, tests }) =>
    tests.map((run) => ({ ...run, name: `e2e/${file} (${run.projectName}): ${title}` })),
  ),
  ...suites.flatMap(journeysIn),
]

const journeys = () =>
  suite('journeys', 'playwright test --reporter=list,json', (report) => {
    const { stats, suites } = JSON.parse(report)
    const runs = journeysIn({ suites })
    return {
      passed: stats.expected + stats.flaky,
      failed: runs.filter(({ status }) => status === 'unexpected').map(({ name }) => name),
      retried: runs
        .filter(({ status }) => status === 'flaky')
        .map(({ name, results }) => `${name}\n    ${firstLine(results[0]?.error?.message)}`),
    }
  })

/** The journeys need the build, and run beside the unit tests as soon as it is there. */
async function buildAndJourneys(): Promise<Result[]> {
  const build = await check('build', 'node tools/build.ts')
  return build.failed.length > 0 ? [build] : [build, await journeys()]
}

requireChromium()
rmSync(reports, { recursive: true, force: true })
mkdirSync(reports, { recursive: true })

const results = (
  await Promise.all([
    check('types', 'tsc'),
    check('lint', 'biome check --error-on-warnings .'),
    check('imports', 'node tools/importRules.ts'),
    texts(),
    unitTests(),
    buildAndJourneys(),
  ])
).flat()

const passed = results.reduce((total, result) => total + result.passed, 0)
const failed = results.flatMap((result) => result.failed)
process.exitCode = failed.length > 0 ? 1 : 0
for (const name of results.flatMap(({ retried = [] }) => retried)) console.log(`↻ second try: ${name}`)
// Repeated at the end, since logs are often truncated at the start.
for (const name of failed) console.log(`✗ ${name}`)
for (const { remark } of results) if (remark) console.log(remark)
console.log(`${passed} passed, ${failed.length} failed`)
