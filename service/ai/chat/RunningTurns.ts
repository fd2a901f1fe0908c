interface RunningTurn {
  id: string
  ownerId: string
  conversationId: string
  /** What it answers. */
  questionId: string
  /** Ends the answer, and resolves when it is stored. */
  stop: () => Promise<void>
  /** Stores what there is of the answer, or ends it if it has not begun. */
  settle: () => Promise<void>
  /** The browser whose few connections it shares with everything else there, until its reader leaves. */
  browser?: string | undefined
}

/** In one browser with few connections. Its notes need the others. */
const mostAnswers = 4

/** The answers being generated. */
export class RunningTurns {
  readonly #turns = new Set<RunningTurn>()

  begin(turn: RunningTurn) {
    this.#turns.add(turn)
  }

  end(turn: RunningTurn) {
    this.#turns.delete(turn)
  }

  /** The answers of a conversation, with what they answer. */
  listIn(conversationId: string): Pick<RunningTurn, 'id' | 'questionId'>[] {
    return this.#in(conversationId).map(({ id, questionId }) => ({ id, questionId }))
  }

  /** What is stored later would replace what the user saw. */
  async stop(ownerId: string, id: string) {
    const turns = [...this.#turns].filter((turn) => turn.ownerId === ownerId && turn.id === id)
    await Promise.all(turns.map((turn) => turn.stop()))
  }

  /** For a question whose writer has lost the connection, and may ask another one instead. */
  async settle(conversationId: string, questionId: string) {
    const turns = this.#in(conversationId).filter((turn) => turn.questionId === questionId)
    await Promise.all(turns.map((turn) => turn.settle()))
  }

  hasTooMany(browser: string): boolean {
    return [...this.#turns].filter((turn) => turn.browser === browser).length >= mostAnswers
  }

  /** Before the database closes, which would cut off what came last. */
  async stopAll() {
    await Promise.all([...this.#turns].map((turn) => turn.stop()))
  }

  #in(conversationId: string): RunningTurn[] {
    return [...this.#turns].filter((turn) => turn.conversationId === conversationId)
  }
}

/** A singleton: the answers are generated in this process. */
export const runningTurns = new RunningTurns()
