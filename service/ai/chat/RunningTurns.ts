interface RunningTurn {
  /** Ends the answer, and resolves when it is stored. */
  stop: () => Promise<void>
}

/** The answers being generated, by turn id. */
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

/** A singleton: the answers are generated in this process. */
export const runningTurns = new RunningTurns()
