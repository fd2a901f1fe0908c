import type { TextPair } from '../../texts/textPair.ts'
import { EditorAiRequestError } from './EditorAiRequestError.ts'

const timedOut: readonly TextPair[] = [
  { en: 'AI response timed out', zh: 'AI 响应超时' },
  {
    en: 'Stopped waiting. Review any generated content before retrying.',
    zh: '已停止等待。请检查已生成的内容，再决定是否重试。',
  },
]

const signedOut: readonly TextPair[] = [
  { en: 'Your session has expired', zh: '登录状态已失效' },
  { en: 'Sign in again, then retry.', zh: '重新登录后再试。' },
]

const unknown: readonly TextPair[] = [
  { en: 'AI could not complete this action', zh: 'AI 没有完成这次操作' },
  {
    en: 'Your text was not changed. Retry or check AI settings.',
    zh: '原文没有被修改。你可以重试，或检查 AI 设置。',
  },
]

const byCode = new Map<string, readonly TextPair[]>([
  [
    'ai_quota_exceeded',
    [
      { en: 'AI connection unavailable', zh: '当前 AI 连接不可用' },
      {
        en: 'Check your Provider and API key in AI settings.',
        zh: '请在 AI 设置中检查自己的 Provider 和 API Key。',
      },
    ],
  ],
  [
    'ai_concurrency_limit',
    [
      { en: 'AI is busy with another request', zh: 'AI 正在处理其他请求' },
      { en: 'Wait a moment, then try again.', zh: '稍等片刻后重试。' },
    ],
  ],
  [
    'chat_not_configured',
    [
      { en: 'No AI model configured', zh: '尚未配置 AI 模型' },
      {
        en: 'Connect a provider or choose a model in AI settings.',
        zh: '前往 AI 设置连接 Provider 或选择模型。',
      },
    ],
  ],
  [
    'ai_model_not_found',
    [
      { en: 'The chosen model is no longer available', zh: '所选模型已不可用' },
      { en: 'Retry to ask another one.', zh: '重试将使用另一个模型。' },
    ],
  ],
  ['Unauthorized', signedOut],
])

/** Tells in plain words why a command got no answer. */
export function describeAiRequestError(failure: unknown, isChinese: boolean) {
  const [title = '', description = ''] = wordsFor(failure).map((text) => text[isChinese ? 'zh' : 'en'])
  return { title, description }
}

function wordsFor(failure: unknown): readonly TextPair[] {
  // Not every browser's DOMException is an Error.
  if (typeof failure === 'object' && failure && 'name' in failure && failure.name === 'TimeoutError') {
    return timedOut
  }
  if (!(failure instanceof EditorAiRequestError)) return unknown
  return byCode.get(failure.code) ?? (failure.status === 401 ? signedOut : unknown)
}
