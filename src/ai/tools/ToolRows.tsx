import { observer } from 'mobx-react-lite'
import { Fragment, type ReactNode } from 'react'
import type { AiTool } from '../../contracts/ai/tools.ts'
import { AiStore } from '../../stores/ai/AiStore.ts'
import { RootStore } from '../../stores/RootStore.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { Icon } from '../../ui/icons/Icon.tsx'
import { aiToolIconName } from './toolIcons.ts'

export interface ToolRow {
  tool: AiTool
  isSelected: boolean
  /** The icon and name. */
  children: ReactNode
}

interface ToolRowsProps {
  row: (row: ToolRow) => ReactNode
  /** Leaves out the tools that draw pictures. */
  withoutDrawing?: boolean
  /** Shows the headings of empty groups too. */
  withEmptyGroups?: boolean
  /** A translation key. */
  loadingText?: string
}

/** Lists the tools by group. Menus and sheets provide their own row component. */
export const ToolRows = observer(function ToolRows({
  row,
  withoutDrawing = false,
  withEmptyGroups = false,
  loadingText = 'loading',
}: ToolRowsProps) {
  const { t } = useTranslation()
  const { aiToolCatalog, isAiToolCatalogLoading, selectedAiTool } = RootStore.Get(AiStore)
  const { builtin, custom } = aiToolCatalog
  if (isAiToolCatalogLoading && builtin.length === 0) {
    return <p className="menu-label">{t(loadingText)}</p>
  }
  const shown = withoutDrawing ? builtin.filter(({ action }) => action !== 'imageGeneration') : builtin
  const groups = [
    { title: 'built-in-tools', tools: shown },
    { title: 'my-tools', tools: custom },
  ]
  return groups
    .filter(({ tools }) => withEmptyGroups || tools.length > 0)
    .map(({ title, tools }) => (
      <Fragment key={title}>
        <p className="menu-label">{t(title)}</p>
        {tools.map((tool) => (
          <Fragment key={`${tool.source} ${tool.id}`}>
            {row({ tool, isSelected: isSameTool(tool, selectedAiTool), children: <ToolName tool={tool} /> })}
          </Fragment>
        ))}
        {tools === custom && custom.length === 0 && <p className="ai-tools-none">{t('no-own-tools')}</p>}
      </Fragment>
    ))
})

const isSameTool = (tool: AiTool, other: AiTool | null) =>
  tool.id === other?.id && tool.source === other.source

function ToolName({ tool }: { tool: AiTool }) {
  return (
    <span className="flex min-w-0 flex-1 items-center gap-2.5">
      <Icon icon={aiToolIconName(tool.icon)} width={18} />
      <span className="truncate">{useToolName(tool)}</span>
    </span>
  )
}

/** Returns a tool's name. Names of built-in tools are translated. */
export function useToolName(tool: AiTool | null): string {
  const { t } = useTranslation()
  if (!tool) return ''
  return tool.source === 'builtin' ? t(`ai-tool-${tool.id}`, tool.name) : tool.name
}
