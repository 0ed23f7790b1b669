import { renderOptions } from '#kit/fields/renderOptions.tsx'
import { Segment, Segments } from '#kit/fields/Segments.tsx'
import { Select } from '#kit/fields/Select.tsx'
import { closeFormsAfterConfirmation } from '#kit/fields/useLeaveCheck.ts'
import { shadeScrollEdges } from '#kit/lists/shadeScrollEdges.ts'
import { type SettingsTabId, setSettingsTab, useSettingsNav } from '#kit/navStore.ts'
import { LANGUAGES, setLanguage, useLanguage } from '#locale/language.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { rowClasses } from '../sidebar/rowClasses.ts'
import type { SettingsGroups } from './settingsTabs.ts'

type Props = { groups: SettingsGroups; current: string }

const openSettingsTab = (tab: SettingsTabId) => closeFormsAfterConfirmation('settings', () => setSettingsTab(tab))

function LanguageSwitch() {
  const language = useLanguage()
  return (
    <Segments roomy label="Idioma / Language" className="shrink-0">
      {LANGUAGES.map((code) => (
        <Segment key={code} pressed={code === language} onClick={() => setLanguage(code)}>
          {code.toUpperCase()}
        </Segment>
      ))}
    </Segments>
  )
}

/** The navigation on wide screens. */
export function WideSettingsNavigation({ groups, current }: Props) {
  const t = useTexts(settingsTexts)
  const { detail } = useSettingsNav()
  return (
    <div className="flex w-60 shrink-0 flex-col bg-sidebar max-lg:hidden">
      <h2 className="px-5.5 pt-6 text-heading">{t('set.titulo')}</h2>
      <nav
        ref={shadeScrollEdges}
        aria-label={t('set.titulo')}
        className="data-more-below:mask-b-from-85% flex-1 overflow-y-auto px-3 pb-3"
      >
        {groups.map(({ label, tabs }) => (
          <div key={label} className="grid gap-0.5">
            <h3 className="px-2.5 pt-5 pb-1 font-semibold text-caption text-muted">{t(label)}</h3>
            {tabs.map(({ id, label, Icon }) => (
              <button
                key={id}
                type="button"
                aria-current={id === current && 'page'}
                onClick={() => (id === current && !detail ? setSettingsTab(id) : openSettingsTab(id))}
                className={`${rowClasses.line} h-9 hover:bg-hover [@media(height<50rem)]:h-8`}
              >
                <Icon />
                {t(label)}
              </button>
            ))}
          </div>
        ))}
      </nav>
      <div className="px-5.5 pt-2 pb-6">
        <p className="mb-1.5 font-semibold text-caption text-muted">{t('set.idioma')}</p>
        <LanguageSwitch />
      </div>
    </div>
  )
}

/** The navigation on narrow screens. */
export function NarrowSettingsNavigation({ groups, current }: Props) {
  const t = useTexts(settingsTexts)
  return (
    <div className="flex shrink-0 items-center gap-2 border-b px-6 py-3 lg:hidden">
      <Select
        aria-label={t('set.titulo')}
        value={current}
        onChange={({ target }) => openSettingsTab(target.value as SettingsTabId)}
        className="field flex-1"
      >
        {groups.map(({ label, tabs }) => (
          <optgroup key={label} label={t(label)}>
            {renderOptions(tabs.map((tab) => [tab.id, t(tab.label)]))}
          </optgroup>
        ))}
      </Select>
      <LanguageSwitch />
    </div>
  )
}
