interface RunningTurn {
  conversationId: string
  /** What it answers. */
  questionId: string
  /** Ends the answer, and resolves when it is stored. */
  stop: () => Promise<void>
  /** Stores what there is of the answer, or ends it if it has not begun. */
  settle: () => Promise<void>
  /** The browser whose few connections it shares with everything else there. */
  browser?: string
}

/** In one browser with few connections. Its notes need the others. */
const mostAnswers = 4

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
    await Promise.all(this.#answersTo(conversationId, questionId).map((turn) => turn.settle()))
  }

  /** For a question that arrives again: browsers repeat requests whose connection broke before the head of the answer. */
  async stopAnswersTo(conversationId: string, questionId: string) {
    await Promise.all(this.#answersTo(conversationId, questionId).map((turn) => turn.stop()))
  }

  #answersTo(conversationId: string, questionId: string): RunningTurn[] {
    return [...this.#turns.values()].filter(
      (turn) => turn.conversationId === conversationId && turn.questionId === questionId,
    )
  }

  hasTooMany(browser: string): boolean {
    return [...this.#turns.values()].filter((turn) => turn.browser === browser).length >= mostAnswers
  }

  /** Before the database closes, which would cut off what came last. */
  async stopAll() {
    await Promise.all([...this.#turns.values()].map((turn) => turn.stop()))
  }
}

/** A singleton: the answers are generated in this process. */
export const runningTurns = new RunningTurns()
