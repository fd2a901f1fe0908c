// Everything that must hold, in one command. What needs no build runs beside it; the last line sums up.
import { spawn } from 'node:child_process'
import { mkdirSync, readFileSync, rmSync } from 'node:fs'
import { requireChromium } from './requireChromium.ts'

interface Result {
  passed: number
  failed: number
}

const reports = '.cache/reports'

/** Shows what a step prints only when it is over, so that steps side by side do not mix. */
function run(title: string, command: string, env: Record<string, string> = {}): Promise<boolean> {
  const begin = Date.now()
  return new Promise((resolve) => {
    const child = spawn(command, { shell: true, env: { ...process.env, ...env } })
    const output: Buffer[] = []
    child.stdout.on('data', (chunk) => output.push(chunk))
    child.stderr.on('data', (chunk) => output.push(chunk))
    child.on('close', (status) => {
      const seconds = ((Date.now() - begin) / 1000).toFixed(1)
      console.log(`${status === 0 ? '✓' : '✗'} ${title} (${seconds} s)`)
      if (status !== 0) console.log(Buffer.concat(output).toString())
      resolve(status === 0)
    })
  })
}

/** One check that holds or not. */
async function check(title: string, command: string): Promise<Result> {
  return (await run(title, command)) ? { passed: 1, failed: 0 } : { passed: 0, failed: 1 }
}

/** A runner that reports each of its tests. One that broke off before its report counts as a failure. */
async function suite(title: string, command: string, count: (report: string) => Result): Promise<Result> {
  const file = `${reports}/${title}.json`
  const held = await run(title, command.replace('REPORT', file), { PLAYWRIGHT_JSON_OUTPUT_NAME: file })
  try {
    const result = count(readFileSync(file, 'utf8'))
    return held || result.failed > 0 ? result : { ...result, failed: 1 }
  } catch {
    return { passed: 0, failed: 1 }
  }
}

const unitTests = () =>
  suite('unit', 'vitest run --reporter=default --reporter=json --outputFile=REPORT', (report) => {
    const { numPassedTests, numFailedTests } = JSON.parse(report)
    return { passed: numPassedTests, failed: numFailedTests }
  })

const journeys = () =>
  suite('journeys', 'playwright test --reporter=list,json', (report) => {
    const { expected, unexpected, flaky } = JSON.parse(report).stats
    return { passed: expected + flaky, failed: unexpected }
  })

/** The two suites that start browsers run one after the other: side by side they would run out of time. */
async function suites(): Promise<Result[]> {
  const [build, unit] = await Promise.all([check('build', 'node tools/build.ts'), unitTests()])
  return build.failed ? [build, unit] : [build, unit, await journeys()]
}

requireChromium()
rmSync(reports, { recursive: true, force: true })
mkdirSync(reports, { recursive: true })

const results = (
  await Promise.all([
    check('types', 'tsc'),
    check('lint', 'biome check --error-on-warnings .'),
    check('imports', 'node tools/importRules.ts'),
    check('texts', 'node tools/texts.ts'),
    suites(),
  ])
).flat()

const sum = (key: keyof Result) => results.reduce((total, result) => total + result[key], 0)
process.exitCode = sum('failed') > 0 ? 1 : 0
console.log(`${sum('passed')} passed, ${sum('failed')} failed`)
