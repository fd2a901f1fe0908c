import alibaba from '@lobehub/icons-static-svg/icons/alibaba-color.svg?url'
import anthropic from '@lobehub/icons-static-svg/icons/anthropic.svg?url'
import azure from '@lobehub/icons-static-svg/icons/azure-color.svg?url'
import baai from '@lobehub/icons-static-svg/icons/baai.svg?url'
import cohere from '@lobehub/icons-static-svg/icons/cohere-color.svg?url'
import deepseek from '@lobehub/icons-static-svg/icons/deepseek-color.svg?url'
import exa from '@lobehub/icons-static-svg/icons/exa-color.svg?url'
import gemini from '@lobehub/icons-static-svg/icons/gemini-color.svg?url'
import grok from '@lobehub/icons-static-svg/icons/grok.svg?url'
import huggingface from '@lobehub/icons-static-svg/icons/huggingface-color.svg?url'
import jina from '@lobehub/icons-static-svg/icons/jina.svg?url'
import langchain from '@lobehub/icons-static-svg/icons/langchain.svg?url'
import llamaindex from '@lobehub/icons-static-svg/icons/llamaindex.svg?url'
import meta from '@lobehub/icons-static-svg/icons/meta-color.svg?url'
import mistral from '@lobehub/icons-static-svg/icons/mistral-color.svg?url'
import ollama from '@lobehub/icons-static-svg/icons/ollama.svg?url'
import openai from '@lobehub/icons-static-svg/icons/openai.svg?url'
import openrouter from '@lobehub/icons-static-svg/icons/openrouter.svg?url'
import perplexity from '@lobehub/icons-static-svg/icons/perplexity-color.svg?url'
import qwen from '@lobehub/icons-static-svg/icons/qwen-color.svg?url'
import siliconflow from '@lobehub/icons-static-svg/icons/siliconcloud-color.svg?url'
import tavily from '@lobehub/icons-static-svg/icons/tavily-color.svg?url'
import together from '@lobehub/icons-static-svg/icons/together-color.svg?url'
import voyage from '@lobehub/icons-static-svg/icons/voyage-color.svg?url'

/** A provider's logo. A plain one has no colours and is shown in the text colour. */
export interface Mark {
  url: string
  isPlain?: boolean
}

const plain = (url: string): Mark => ({ url, isPlain: true })

export const openaiMark = plain(openai)

const providerIcons = new Map<string, Mark>([
  ['openai', openaiMark],
  ['custom', openaiMark],
  ['anthropic', plain(anthropic)],
  ['azure', { url: azure }],
  ['azureopenai', { url: azure }],
  ['google', { url: gemini }],
  ['gemini', { url: gemini }],
  ['ollama', plain(ollama)],
  ['openrouter', plain(openrouter)],
  ['deepseek', { url: deepseek }],
  ['grok', plain(grok)],
  ['xai', plain(grok)],
  ['siliconflow', { url: siliconflow }],
  ['huggingface', { url: huggingface }],
  ['tavily', { url: tavily }],
  ['exa', { url: exa }],
  ['voyageai', { url: voyage }],
  ['voyage', { url: voyage }],
])

export const providerMark = (provider: string): Mark | undefined => providerIcons.get(provider.toLowerCase())

/** Logos by keywords in the model's name. The first match is used. */
const modelIconKeywords: [keywords: string, mark: Mark][] = [
  ['gpt openai text-davinci text-embedding', openaiMark],
  ['claude anthropic', plain(anthropic)],
  ['gemini google bison palm', { url: gemini }],
  ['llamaindex llama-index', plain(llamaindex)],
  ['llama meta code-llama', { url: meta }],
  ['azure microsoft', { url: azure }],
  ['qwen tongyi', { url: qwen }],
  ['deepseek', { url: deepseek }],
  ['grok xai', plain(grok)],
  ['ollama', plain(ollama)],
  ['openrouter', plain(openrouter)],
  ['siliconflow silicon', { url: siliconflow }],
  ['baai bge bge-large bge-small bge-base bge-m3 bge-reranker', plain(baai)],
  [
    'sentence-transformers all-mpnet all-minilm msmarco distilbert bert-base huggingface hf instructor e5-large e5-base e5-small',
    { url: huggingface },
  ],
  ['embed-english embed-multilingual cohere', { url: cohere }],
  [
    'voyage voyage-large voyage-code voyage-lite voyage-law voyage-multilingual voyage-finance rerank',
    { url: voyage },
  ],
  ['jina jina-embeddings', plain(jina)],
  ['mistral mixtral', { url: mistral }],
  ['perplexity pplx', { url: perplexity }],
  ['together togetherai', { url: together }],
  ['text2vec gte-large gte-base gte-small alibaba', { url: alibaba }],
  ['minimax', openaiMark],
  ['langchain langchain-community', plain(langchain)],
]

export function modelMark(modelName: string): Mark {
  const name = modelName.toLowerCase()
  const row = modelIconKeywords.find(([keywords]) => keywords.split(' ').some((word) => name.includes(word)))
  return row?.[1] ?? openaiMark
}
