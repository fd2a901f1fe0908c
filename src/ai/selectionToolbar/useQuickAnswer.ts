import { useCallback, useRef, useState } from 'react'
import { agentBridge } from '../../platform/desktopShell.ts'
import { deviceStorage } from '../../platform/deviceStorage.ts'
import { isAiOn, readSettings } from '../../stores/user/userSettings.ts'
import { isChinese } from '../../texts/language.ts'
import { shownLanguage } from '../../texts/shownLanguage.ts'
import { describeAiRequestError } from '../../transport/chat/describeAiRequestError.ts'
import { pickQuickToolRuntime, runCloudCommand } from '../../transport/chat/quickToolAi.ts'
import { runDesktopCodex } from '../../transport/chat/runDesktopCodex.ts'

interface QuickAnswer {
  text: string
  error: string
  isBusy: boolean
}

const none: QuickAnswer = { text: '', error: '', isBusy: false }

function describe(failure: unknown): string {
  const { title, description } = describeAiRequestError(failure, isChinese(shownLanguage()))
  return `${title}。${description}`
}

/** Runs one instruction at a time on a text, and returns its answer. */
export function useQuickAnswer() {
  const [answer, setAnswer] = useState(none)
  const running = useRef<AbortController>(undefined)

  const stop = useCallback(() => {
    running.current?.abort()
    setAnswer((shown) => ({ ...shown, isBusy: false }))
  }, [])

  const clear = useCallback(() => {
    running.current?.abort()
    setAnswer(none)
  }, [])

  async function ask(instruction: string, selectedText: string) {
    running.current?.abort()
    const request = new AbortController()
    running.current = request
    const { signal } = request
    /** Ignores results that arrive after the request was aborted. */
    const change = (next: QuickAnswer) => {
      if (!signal.aborted) setAnswer(next)
    }
    let text = ''
    const onText = (grown: string) => {
      text = grown
      change({ ...none, text, isBusy: true })
    }
    const command = { instruction, selectedText, signal, onText }
    const runtime = pickQuickToolRuntime(
      deviceStorage.get('selectedAgentRuntime'),
      agentBridge() !== undefined,
    )
    change({ ...none, isBusy: true })
    try {
      // The window of the toolbar loads no settings by itself, and stays open for weeks: AI may be off by now.
      if (runtime === 'codex') await readSettings()
      text = await (runtime === 'codex' && isAiOn()
        ? runDesktopCodex(command)
        : runCloudCommand({ ...command, preferredLocale: shownLanguage() }))
      if (!text) throw new Error('empty_response')
      change({ ...none, text })
    } catch (failure) {
      change({ ...none, text, error: describe(failure) })
    }
  }

  return { answer, ask, stop, clear }
}
