import { execFile } from 'node:child_process'
import { createHash, randomUUID } from 'node:crypto'
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import type { AgentEvent, AgentEventOf, DurableAgentEvent } from '../../src/contracts/agents/agentEvent.ts'
import type { HarnessSessionRequest, HarnessTurn } from '../../src/contracts/agents/desktopBridge.ts'
import type { ApprovalResolution } from '../../src/contracts/agents/fields.ts'

/** How a session reports: as it should, each event twice, in pairs the wrong way round, or half a second late. */
export type Manners = 'good' | 'twice' | 'outOfOrder' | 'late'

type Report = (event: AgentEvent) => void
type Payload<Type extends AgentEvent['type']> = AgentEventOf<Type>['payload']

interface Session extends HarnessSessionRequest {
  stop?: AbortController
}

/**
 * An agent that does what its question says, one step a line: `say`, `mumble`, `think` or `plan WORDS`, `run COMMAND`,
 * `write FILE WORDS`, `note WORDS`, `warn WORDS`, `forget`, `extend TITLE`, `ask` before any of these, `wait` until the test goes on, `fail WORDS`, and `crash` without
 * an event that says so.
 */
export class StandInEngine {
  /** Where its agents work. */
  readonly folder = mkdtempSync(join(tmpdir(), 'quenzo-agent-'))
  readonly sessions = new Map<string, Session>()
  /** The turns that it was given. */
  readonly turns: HarnessTurn[] = []
  manners: Manners = 'good'
  readonly #asked = new Map<string, (resolution: ApprovalResolution) => void>()
  #goOn = Promise.withResolvers<void>()

  open(request: HarnessSessionRequest) {
    const sessionId = randomUUID()
    this.sessions.set(sessionId, request)
    return { sessionId, bindingId: request.bindingId ?? `binding-${sessionId}` }
  }

  close(sessionId: string) {
    this.sessions.get(sessionId)?.stop?.abort()
    this.sessions.delete(sessionId)
  }

  cancel(sessionId: string) {
    this.sessions.get(sessionId)?.stop?.abort()
  }

  resolve(resolution: ApprovalResolution) {
    this.#asked.get(resolution.requestId)?.(resolution)
  }

  /** Lets the runs go on that wait. */
  goOn() {
    this.#goOn.resolve()
    this.#goOn = Promise.withResolvers()
  }

  /** Runs a turn, and returns the event that ended it. */
  async run(turn: HarnessTurn, report: Report): Promise<DurableAgentEvent> {
    const session = this.sessions.get(turn.sessionId)
    if (!session) throw new Error('This session does not exist')
    this.turns.push(turn)
    session.stop = new AbortController()
    const reporter = new Reporter(turn, badly(this.manners, report))
    const { signal } = session.stop
    reporter.durable('turn.status', { status: 'running' })
    try {
      for (const line of turn.input.split('\n')) {
        signal.throwIfAborted()
        await Promise.race([this.#step(line, session, reporter), aborted(signal)])
      }
      return reporter.durable('turn.status', { status: 'completed' })
    } catch (error) {
      if (error instanceof Crash) throw error
      if (signal.aborted) return reporter.durable('turn.status', { status: 'cancelled' })
      const message = error instanceof Error ? error.message : ''
      return reporter.durable('turn.status', { status: 'failed', errorCode: 'internal_error', message })
    }
  }

  async #step(line: string, session: Session, reporter: Reporter): Promise<void> {
    const [word = '', ...rest] = line.split(' ')
    // A step is one line, but what it says may have more.
    const text = rest.join(' ').replaceAll('\\n', '\n')
    const [name = '', ...others] = rest
    const item = { itemId: randomUUID() }
    switch (word) {
      case 'say':
        for (const delta of text.match(/.{1,4}/gs) ?? []) {
          reporter.transient('assistant.text.delta', { delta, phase: 'final_answer' }, item)
          await setTimeout(5)
        }
        reporter.durable('assistant.text.snapshot', { text, final: true, phase: 'final_answer' }, item)
        return
      case 'mumble':
        reporter.transient('assistant.text.delta', { delta: text, phase: 'final_answer' }, item)
        return
      case 'think':
        reporter.transient('reasoning.delta', { delta: text }, item)
        reporter.durable('reasoning.summary', { text })
        return
      case 'plan': {
        const steps = text.split(';').map((step) => ({ text: step.trim(), status: 'pending' as const }))
        reporter.durable('plan.updated', { steps })
        return
      }
      case 'run':
        return runCommand(text, this.folder, reporter, item)
      case 'write': {
        const [path, words] = [join(this.folder, name), others.join(' ')]
        mkdirSync(dirname(path), { recursive: true })
        writeFileSync(path, `${words}\n`)
        const diff = `--- /dev/null\n+++ b/${name}\n@@ -0,0 +1 @@\n+${words}\n`
        reporter.durable('file.changed', { operation: 'create', path: name, diff, truncated: false }, item)
        return
      }
      case 'warn':
        reporter.durable('runtime.warning', { code: 'output_limit', message: text })
        return
      case 'forget':
        reporter.durable('context.compacted', { runtime: 'codex', automatic: true, summaryAvailable: false })
        return
      case 'extend': {
        const data = { text }
        reporter.durable(
          'harness.extension',
          { runtime: 'codex', key: 'codex.more', title: name, data },
          item,
        )
        return
      }
      case 'note':
        return writeNote(text, session, reporter, item)
      case 'ask':
        if (await this.#ask(text, reporter)) await this.#step(text, session, reporter)
        return
      case 'wait':
        return this.#goOn.promise
      case 'fail':
        throw new Error(text)
      case 'crash':
        throw new Crash('The agent has crashed')
    }
  }

  async #ask(target: string, reporter: Reporter): Promise<boolean> {
    const { turnId, executorEpoch } = reporter.turn
    const requestId = randomUUID()
    const answer = new Promise<ApprovalResolution>((resolve) => this.#asked.set(requestId, resolve))
    const item = { itemId: randomUUID() }
    const isFile = target.startsWith('write')
    const request: Payload<'approval.requested'>['request'] = {
      requestId,
      turnId,
      executorEpoch,
      capability: isFile ? 'file.write' : 'process.exec',
      toolName: isFile ? 'write_file' : 'run_command',
      arguments: { target },
      effect: isFile ? 'create' : 'execute',
      target,
      reversibility: 'recoverable',
    }
    const requestDigest = `sha256:${createHash('sha256').update(JSON.stringify(request)).digest('hex')}`
    const expiresAt = new Date(Date.now() + 300_000).toISOString()
    const reason = 'This changes something on your computer.'
    reporter.durable(
      'approval.requested',
      { request, requestDigest, reason, remoteApprovalAllowed: true, expiresAt },
      item,
    )
    const resolution = await answer
    if (resolution.requestDigest !== requestDigest) throw new Error('The answer belongs to another request')
    const { decision, source } = resolution
    reporter.durable('approval.resolved', { requestId, requestDigest, decision, source }, item)
    return decision !== 'deny'
  }

  remove() {
    rmSync(this.folder, { recursive: true, force: true })
  }
}

const aborted = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason), { once: true })
  })

interface Item {
  itemId?: string
}

class Crash extends Error {}

/** Numbers the events of one turn. */
class Reporter {
  readonly turn: HarnessTurn
  readonly #report: Report
  #sequence = 0
  #streamSequence = 0

  constructor(turn: HarnessTurn, report: Report) {
    this.turn = turn
    this.#report = report
  }

  #send(event: object) {
    const { conversationId, turnId, executorEpoch } = this.turn
    const head = { protocolVersion: 1, eventId: randomUUID(), conversationId, turnId, executorEpoch }
    const whole = { ...head, createdAt: new Date().toISOString(), visibility: 'user', ...event } as AgentEvent
    this.#report(whole)
    return whole
  }

  durable<Type extends DurableAgentEvent['type']>(type: Type, payload: Payload<Type>, item: Item = {}) {
    const number = { sequence: ++this.#sequence, delivery: 'durable' }
    return this.#send({ ...number, type, payload, ...item }) as DurableAgentEvent
  }

  transient<Type extends AgentEventOf<'assistant.text.delta' | 'reasoning.delta'>['type']>(
    type: Type,
    payload: Payload<Type>,
    item: Item,
  ) {
    const number = { streamSequence: ++this.#streamSequence, afterDurableSequence: this.#sequence }
    this.#send({ ...number, delivery: 'transient', type, payload, ...item })
  }
}

function badly(manners: Manners, report: Report): Report {
  let held: AgentEvent | undefined
  switch (manners) {
    case 'good':
      return report
    case 'twice':
      return (event) => {
        report(event)
        report(event)
      }
    case 'late':
      return (event) => void setTimeout(500).then(() => report(event))
    case 'outOfOrder':
      return (event) => {
        if (event.delivery === 'transient') return report(event)
        if (event.type !== 'turn.status' && !held) {
          held = event
          return
        }
        report(event)
        if (held) report(held)
        held = undefined
      }
  }
}

async function runCommand(command: string, cwd: string, reporter: Reporter, item: Item) {
  const began = Date.now()
  const invocation = { kind: 'shell' as const, command }
  reporter.durable('command.started', { invocation, cwd, displayCommand: command }, item)
  const { code, output } = await new Promise<{ code: number; output: string }>((resolve) => {
    execFile('/bin/sh', ['-c', command], { cwd }, (error, stdout, stderr) =>
      resolve({ code: error ? Number(error.code) || 1 : 0, output: stdout + stderr }),
    )
  })
  reporter.durable('command.output', { stream: 'stdout', text: output, truncated: false }, item)
  const outcome = code === 0 ? 'completed' : 'failed'
  reporter.durable('command.completed', { exitCode: code, durationMs: Date.now() - began, outcome }, item)
}

/** Writes a note with the token that the session was given. */
async function writeNote(content: string, session: Session, reporter: Reporter, item: Item) {
  const call = { requestId: randomUUID(), toolName: 'create_note' }
  reporter.durable('tool.started', { ...call, input: { content } }, item)
  const response = await fetch(new URL('trpc/note.create', session.quenzoApiUrl), {
    method: 'POST',
    headers: { authorization: `Bearer ${session.quenzoToken}`, 'content-type': 'application/json' },
    body: JSON.stringify({ json: { content } }),
  })
  if (!response.ok) throw new Error(await response.text())
  // Tools name the members of their results as they like, even as no request of ours can carry them.
  reporter.durable('tool.completed', { ...call, result: { constructor: 'note', ok: true } }, item)
}
