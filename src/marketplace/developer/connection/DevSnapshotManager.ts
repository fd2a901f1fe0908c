/*
 * Takes in builds of one App, checks them and switches the running build to the newest usable one.
 * `accept` and `confirmPending` both go through a queue, so at most one of them at a time within a
 * generation changes the active build, the pending build and the last sequence number. A valid
 * build either starts at once or waits as pending until `confirmPending` names its sequence
 * number. Each outcome is reported as an ack with a reason. `dispose` skips the queue and makes
 * all earlier operations outdated.
 */
import { sha256Of } from '../../../apps/release/sha256Of.ts'
import {
  type DevAck,
  type DevSnapshot,
  devSnapshotSchema,
} from '../../../contracts/apps/development/devMessages.ts'
import { DEV_PROTOCOL } from '../../../contracts/apps/development/devSession.ts'
import type { AppTarget } from '../../../contracts/apps/vocabulary.ts'
import { computePermissionExpansion } from './permissionExpansion.ts'

/** A running build. */
export interface DevRuntimeHandle {
  dispose: (reason: string) => Promise<void>
}

export interface DevSnapshotManagerOptions {
  sessionId: string
  appId: string
  target: AppTarget
  /** Starts a build. */
  activate: (snapshot: DevSnapshot) => Promise<DevRuntimeHandle>
  onActivationError?: (error: unknown) => void
}

/** Decides which build of an App runs. If a new one fails or needs more permissions, the previous one keeps running. */
export class DevSnapshotManager {
  readonly #options: DevSnapshotManagerOptions
  #active: { snapshot: DevSnapshot; runtime: DevRuntimeHandle } | undefined
  #pending: DevSnapshot | undefined
  /**
   * Highest sequence number taken so far. A build must exceed it, so the first one needs at least
   * 1.
   */
  #lastSequence = 0
  /** Increased by `dispose`. Operations from an earlier generation must not change the state. */
  #generation = 0
  /** Handles builds in order. Otherwise a slow old one could replace a newer one. */
  #queue: Promise<unknown> = Promise.resolve()

  constructor(options: DevSnapshotManagerOptions) {
    this.#options = options
  }

  get activeSnapshot(): DevSnapshot | undefined {
    return this.#active?.snapshot
  }

  /** The build that waits for the developer's consent. */
  get pendingSnapshot(): DevSnapshot | undefined {
    return this.#pending
  }

  accept = (snapshot: unknown): Promise<DevAck> =>
    this.#inTurn((generation) => this.#accept(snapshot, generation))

  /** Runs the pending build if it has this sequence number. */
  confirmPending = (sequence: number): Promise<DevAck> =>
    this.#inTurn((generation) => {
      const snapshot = this.#pending
      // The number must match because a newer build may have replaced the one the developer was
      // looking at.
      if (snapshot?.sequence !== sequence) return this.#ack(sequence, 'stale')
      // Cleared before the start, so a second confirmation of the same build gets `stale`, even if
      // the start fails.
      this.#pending = undefined
      return this.#activate(snapshot, generation)
    })

  async dispose(reason = 'dev-session-ended') {
    const runtime = this.#active?.runtime
    // State is reset before the first `await`, so a build accepted right after this call starts
    // afresh without waiting for the old runtime to end.
    this.#generation++
    this.#pending = undefined
    this.#lastSequence = 0
    this.#active = undefined
    this.#queue = Promise.resolve()
    await runtime?.dispose(reason)
  }

  #inTurn<Result>(run: (generation: number) => Result | Promise<Result>): Promise<Result> {
    // Read when the call is made, not when its turn comes. A call that is still queued during
    // `dispose` therefore carries the old number.
    const generation = this.#generation
    const result = this.#queue.then(() => run(generation))
    // The queue swallows a rejection so that later operations still run, while the caller sees it
    // through `result`.
    this.#queue = result.catch(() => undefined)
    return result
  }

  #ack(sequence: number, reason: DevAck['reason']): DevAck {
    const { sessionId } = this.#options
    return {
      protocol: DEV_PROTOCOL,
      kind: 'ack',
      sessionId,
      sequence,
      accepted: reason === 'accepted',
      reason,
    }
  }

  async #accept(value: unknown, generation: number): Promise<DevAck> {
    const { data: snapshot } = devSnapshotSchema.safeParse(value)
    // Unreadable input has no sequence number to answer with, hence 0.
    if (!snapshot) return this.#ack(0, 'invalid')
    const { sessionId, appId, target } = this.#options
    const { sequence, manifest } = snapshot
    if (snapshot.sessionId !== sessionId || snapshot.appId !== appId || snapshot.target !== target) {
      return this.#ack(sequence, 'invalid')
    }
    const isOver = () => generation !== this.#generation
    if (isOver() || sequence <= this.#lastSequence) return this.#ack(sequence, 'stale')
    // The number is used up before the digest check. After a 5 with a wrong digest, another 5 is
    // `stale` and the next build needs at least 6.
    this.#lastSequence = sequence
    const digest = await sha256Of(new TextEncoder().encode(snapshot.bundle))
    // `dispose` may have run during the hashing, so the generation is compared again.
    if (isOver()) return this.#ack(sequence, 'stale')
    if (snapshot.digest !== `sha256:${digest}`) return this.#ack(sequence, 'invalid')

    const { capabilities, domains } = computePermissionExpansion(
      this.activeSnapshot?.manifest,
      manifest,
      target,
    )
    // The comparison is with the running build, not with a pending one. With nothing running, the
    // expansion is empty and the build starts directly.
    if (capabilities.length === 0 && domains.length === 0) return this.#activate(snapshot, generation)
    // Replaces an older pending build, which can then no longer be confirmed.
    this.#pending = snapshot
    return this.#ack(sequence, 'permission-review')
  }

  async #activate(snapshot: DevSnapshot, generation: number): Promise<DevAck> {
    const { activate, onActivationError } = this.#options
    const { sequence } = snapshot
    let runtime: DevRuntimeHandle
    try {
      runtime = await activate(snapshot)
    } catch (error) {
      onActivationError?.(error)
      // Neither the active nor the pending build has been touched yet, so the previous one goes on
      // running.
      return this.#ack(sequence, 'activation-failed')
    }
    if (generation !== this.#generation) {
      // `dispose` ran before this build was active, so end it here.
      await runtime.dispose('dev-session-ended')
      return this.#ack(sequence, 'stale')
    }
    // The new build is already up here. The old one ends after the switch, so there is no gap
    // between them.
    const previous = this.#active?.runtime
    this.#active = { snapshot, runtime }
    this.#pending = undefined
    await previous?.dispose('dev-snapshot-replaced')
    return this.#ack(sequence, 'accepted')
  }
}
