import { ContributionIcon } from '../../apps/contributions/ContributionIcon.tsx'
import { aiCreateRoute } from '../../apps/contributions/contributionRoutes.ts'
import { useContributionTitle } from '../../apps/contributions/useContributionTitle.ts'
import type { AppContribution } from '../../contracts/apps/appContribution.ts'
import { useAppContributions } from '../../stores/frame/appContributions.ts'
import { useTranslation } from '../../texts/useTranslation.ts'
import { usePageNavigate } from '../../ui/controls/back/usePageNavigate.ts'
import {
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
} from '../../ui/controls/menus/DropdownMenu.tsx'
import { Icon } from '../../ui/icons/Icon.tsx'

/** The AI tools of the user's Apps. Each one opens its App. */
export function AppTools() {
  const { t } = useTranslation()
  const navigate = usePageNavigate()
  const { data: tools = [] } = useAppContributions('ai/tool')
  const { data: pages = [] } = useAppContributions('sidebar')
  if (tools.length === 0) return null

  function open(tool: AppContribution) {
    const route = aiCreateRoute(tool, pages)
    if (route) void navigate(route)
  }
  return (
    <DropdownMenuGroup>
      <DropdownMenuLabel>{t('app-tools')}</DropdownMenuLabel>
      {tools.map((tool) => (
        <AppTool key={tool.key} tool={tool} onChoose={() => open(tool)} />
      ))}
    </DropdownMenuGroup>
  )
}

function AppTool({ tool, onChoose }: { tool: AppContribution; onChoose: () => void }) {
  const { t } = useTranslation()
  return (
    <DropdownMenuItem disabled={!tool.enabled} onClick={onChoose}>
      {tool.icon ? (
        <ContributionIcon item={tool} />
      ) : (
        <Icon icon="fluent-emoji-flat:index-pointing-up" width={20} />
      )}
      <span className="min-w-0 flex-1 truncate">{useContributionTitle(tool)}</span>
      <small className="text-muted">{t('from-app')}</small>
    </DropdownMenuItem>
  )
}
