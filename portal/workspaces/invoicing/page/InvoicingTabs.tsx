import { Fragment } from 'react'
import {
  Menu,
  MenuContent,
  MenuLabel,
  MenuRadioGroup,
  MenuRadioItem,
  MenuSeparator,
  MenuTrigger,
} from '#kit/dialogs/Menu.tsx'
import { ViewTabs } from '#kit/page/ViewTabs.tsx'
import { ChevronDownIcon } from '#locale/brivokUiIcons.ts'
import { ALL_INVOICING_TABS, INVOICING_TABS, type InvoicingTab, PRIMARY_INVOICING_TABS, TAB_MENU } from './tabs.ts'

type Props = {
  value: InvoicingTab
  /** Whether the user may read the received documents. */
  documents?: boolean
  onChange: (tab: InvoicingTab) => void
}

export function InvoicingTabs({ value, documents, onChange }: Props) {
  const visible = ALL_INVOICING_TABS.filter((tab) => documents || tab !== 'received')
  const strip = visible
    .filter((tab) => tab === value || PRIMARY_INVOICING_TABS.includes(tab))
    .map((tab) => ({ value: tab, label: INVOICING_TABS[tab] }))
  const groups = TAB_MENU.map(({ title, tabs }) => ({
    title,
    tabs: visible.filter((tab) => tabs.includes(tab)),
  })).filter(({ tabs }) => tabs.length)

  return (
    <div className="flex min-w-0 items-center print:hidden">
      <div className="min-w-0">
        <ViewTabs
          label="Facturación"
          idBase="invoicing"
          overflow="scroll"
          items={strip}
          value={value}
          onChange={onChange}
        />
      </div>
      {groups.length > 0 && (
        <Menu>
          <MenuTrigger
            aria-label="Más herramientas de facturación"
            className="touch-target flex h-8.5 shrink-0 items-center gap-1.5 rounded-control px-3 text-muted transition-colors hover:bg-hover hover:text-ink aria-expanded:bg-hover"
          >
            <span>
              Más<span className="max-sm:hidden"> herramientas</span>
            </span>
            <ChevronDownIcon className="size-3.5" />
          </MenuTrigger>
          <MenuContent sideOffset={8} className="min-w-60">
            {groups.map(({ title, tabs }, index) => (
              <Fragment key={title}>
                {index > 0 && <MenuSeparator />}
                <MenuRadioGroup value={value} aria-label={title}>
                  <MenuLabel>{title}</MenuLabel>
                  {tabs.map((tab) => (
                    <MenuRadioItem key={tab} value={tab} onSelect={() => onChange(tab)}>
                      {INVOICING_TABS[tab]}
                    </MenuRadioItem>
                  ))}
                </MenuRadioGroup>
              </Fragment>
            ))}
          </MenuContent>
        </Menu>
      )}
    </div>
  )
}
