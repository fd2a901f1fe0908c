import { EditorAiRequestError } from './EditorAiRequestError.ts'

type Words = readonly [chinese: string, english: string]

const timedOut: readonly Words[] = [
  ['AI 响应超时', 'AI response timed out'],
  [
    '已停止等待。请检查已生成的内容，再决定是否重试。',
    'Stopped waiting. Review any generated content before retrying.',
  ],
]

const signedOut: readonly Words[] = [
  ['登录状态已失效', 'Your session has expired'],
  ['重新登录后再试。', 'Sign in again, then retry.'],
]

const unknown: readonly Words[] = [
  ['AI 没有完成这次操作', 'AI could not complete this action'],
  ['原文没有被修改。你可以重试，或检查 AI 设置。', 'Your text was not changed. Retry or check AI settings.'],
]

const byCode = new Map<string, readonly Words[]>([
  [
    'ai_quota_exceeded',
    [
      ['当前 AI 连接不可用', 'AI connection unavailable'],
      ['请在 AI 设置中检查自己的 Provider 和 API Key。', 'Check your Provider and API key in AI settings.'],
    ],
  ],
  [
    'ai_concurrency_limit',
    [
      ['AI 正在处理其他请求', 'AI is busy with another request'],
      ['稍等片刻后重试。', 'Wait a moment, then try again.'],
    ],
  ],
  [
    'chat_not_configured',
    [
      ['尚未配置 AI 模型', 'No AI model configured'],
      ['前往 AI 设置添加自己的 Provider 和 API Key。', 'Add your own Provider and API key in AI settings.'],
    ],
  ],
  ['Unauthorized', signedOut],
])

/** Tells in plain words why a command got no answer. */
export function describeAiRequestError(failure: unknown, isChinese: boolean) {
  const [title = '', description = ''] = wordsFor(failure).map(([chinese, english]) =>
    isChinese ? chinese : english,
  )
  return { title, description }
}

function wordsFor(failure: unknown): readonly Words[] {
  // Not every browser's DOMException is an Error.
  if (typeof failure === 'object' && failure && 'name' in failure && failure.name === 'TimeoutError') {
    return timedOut
  }
  if (!(failure instanceof EditorAiRequestError)) return unknown
  return byCode.get(failure.code) ?? (failure.status === 401 ? signedOut : unknown)
}
