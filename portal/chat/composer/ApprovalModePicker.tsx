import { Menu, MenuContent, MenuRadioGroup, MenuRadioItem, MenuSeparator, MenuTrigger } from '#kit/dialogs/Menu.tsx'
import { BoltIcon, ChevronDownIcon, ShieldCheckIcon } from '#locale/brivokUiIcons.ts'
import { composerTexts } from '#locale/texts/composer.ts'
import { useTexts } from '#locale/translate.ts'
import { CHOICE_BUTTON, MENU_ABOVE } from './toolStyles.ts'
import type { useAssistantChoices } from './useAssistantChoices.ts'

const ASK = { approval: 'ask', Icon: ShieldCheckIcon } as const
const AUTO = { approval: 'auto', Icon: BoltIcon } as const

export function ApprovalModePicker({ state }: { state: ReturnType<typeof useAssistantChoices> }) {
  const t = useTexts(composerTexts)
  if (!state.data) return null
  const { options, guest } = state.data
  const current = options?.approval === 'auto' ? AUTO : ASK
  return (
    <Menu>
      <MenuTrigger
        aria-label={`${t('approval.choose')}: ${t(`approval.${current.approval}`)}`}
        title={t(`approval.${current.approval}`)}
        disabled={guest}
        // Use `aria-disabled`, because a disabled button could not get the focus back when its menu closes.
        aria-disabled={state.busy}
        className={`${CHOICE_BUTTON} ${guest ? 'opacity-50' : ''}`}
      >
        <current.Icon />
        <span className="truncate @max-xs:sr-only in-data-resting:sr-only">{t(`approval.${current.approval}`)}</span>
        <ChevronDownIcon className="@max-md:hidden in-data-resting:hidden" />
      </MenuTrigger>
      <MenuContent {...MENU_ABOVE} className="w-80">
        <MenuRadioGroup value={current.approval}>
          {[ASK, AUTO].map(({ approval, Icon }) => (
            <MenuRadioItem
              key={approval}
              value={approval}
              disabled={state.busy}
              onSelect={() => state.change({ ...options, approval })}
              className="py-2"
            >
              <Icon className="mt-px self-start text-muted" />
              <span>
                <span className="block font-semibold">{t(`approval.${approval}`)}</span>
                <span className="mt-0.5 block text-caption text-muted">{t(`approval.${approval}_line`)}</span>
              </span>
            </MenuRadioItem>
          ))}
        </MenuRadioGroup>
        <MenuSeparator />
        <p title={t('approval.mandatory_title')} className="px-2.5 py-1 text-caption text-muted">
          {t('approval.mandatory')}
        </p>
      </MenuContent>
    </Menu>
  )
}
