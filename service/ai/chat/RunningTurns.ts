interface RunningTurn {
  conversationId: string
  /** What it answers. */
  questionId: string
  /** Ends the answer, and resolves when it is stored. */
  stop: () => Promise<void>
  /** Stores what there is of the answer, or ends it if it has not begun. */
  settle: () => Promise<void>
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

  /** For a question whose writer has lost the connection, and may ask another one instead. */
  async settle(conversationId: string, questionId: string) {
    const isMeant = (turn: RunningTurn) =>
      turn.conversationId === conversationId && turn.questionId === questionId
    await Promise.all([...this.#turns.values()].filter(isMeant).map((turn) => turn.settle()))
  }

  /** Before the database closes, which would cut off what came last. */
  async stopAll() {
    await Promise.all([...this.#turns.values()].map((turn) => turn.stop()))
  }
}

/** A singleton: the answers are generated in this process. */
export const runningTurns = new RunningTurns()
