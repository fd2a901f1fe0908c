interface RunningTurn {
  /** Ends the answer, and resolves when it is stored. */
  stop: () => Promise<void>
}

/** The answers on their way, by the id of their turn. */
export class RunningTurns {
  readonly #turns = new Map<string, RunningTurn>()

  begin(cloudTurnId: string, turn: RunningTurn) {
    this.#turns.set(cloudTurnId, turn)
  }

  end(cloudTurnId: string) {
    this.#turns.delete(cloudTurnId)
  }

  /** What is stored later would replace what the user saw. */
  async stop(cloudTurnId: string) {
    await this.#turns.get(cloudTurnId)?.stop()
  }
}

/** One for the process, like the answers themselves. */
export const runningTurns = new RunningTurns()
