import type { ComponentProps } from 'react'
import { Button } from '#core/ui/Button.tsx'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { DetailDrawer, DetailField, DetailFieldGrid, DetailSection } from '#kit/dialogs/DetailDrawer.tsx'
import { AskAssistantIcon } from '#locale/brivokUiIcons.ts'
import { formatMoney, MISSING } from '#locale/formatNumbers.ts'
import { type Texts, useReconcileTexts } from '../texts.ts'
import { useAskAssistant } from '../useAskAssistant.ts'
import { type AttentionItem, isLongOverdue, overdueLabel } from './attentionLists.ts'
import { createItemPrompt } from './createItemPrompt.ts'

type DrawerContent = {
  title: string
  badge: string
  tone?: PillTone
  section: string
  fields: ComponentProps<typeof DetailField>[]
}

function drawerContent({ kind, row, origin, date, amount }: AttentionItem, t: Texts): DrawerContent {
  const numericField = (label: string, value: string | number) => ({ label, value, mono: true })
  if (kind === 'sin_identificar') {
    return {
      title: t('rec.unidentified'),
      badge: t('rec.unmatched'),
      section: t('rec.movement_data'),
      fields: [
        { label: t('rec.th_bank_col'), value: origin },
        numericField(t('rec.th_date'), date),
        numericField(t('rec.th_amount'), formatMoney(amount)),
        { label: t('rec.th_desc'), value: row.descripcion || MISSING, copyValue: row.descripcion, full: true },
      ],
    }
  }
  const title = t('rec.settlement_n', { number: row.liquidacion })
  const identity = [
    { label: t('rec.th_platform'), value: origin },
    { ...numericField(t('rec.th_settlement'), row.liquidacion), copyValue: String(row.liquidacion) },
  ]
  if (kind === 'pendiente') {
    return {
      title,
      badge: overdueLabel(row, t),
      tone: isLongOverdue(row) ? 'bad' : 'warn',
      section: t('rec.settlement_data'),
      fields: [
        ...identity,
        numericField(t('rec.th_paydate'), date),
        { label: t('rec.th_bank_col'), value: row.banco || MISSING },
        numericField(t('rec.th_net'), formatMoney(amount)),
        numericField(t('rec.th_days'), row.dias),
      ],
    }
  }
  return {
    title,
    badge: t('rec.differs'),
    section: t('rec.comparison'),
    fields: [
      ...identity,
      numericField(t('rec.th_date'), date),
      numericField(t('rec.th_gross'), formatMoney(row.bruto)),
      numericField(t('rec.th_sales_sum'), `${formatMoney(row.ventas)} (${row.cantidad_ventas})`),
      numericField(t('rec.th_diff'), formatMoney(amount)),
    ],
  }
}

export function AttentionDrawer({ item, onClose }: { item: AttentionItem; onClose: () => void }) {
  const t = useReconcileTexts()
  const ask = useAskAssistant()
  const { title, badge, tone = 'warn', section, fields } = drawerContent(item, t)

  function askAboutIt() {
    onClose()
    ask(createItemPrompt(item, t))
  }

  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      title={title}
      badge={<Pill tone={tone}>{badge}</Pill>}
      subtitle={`${item.origin} · ${item.date}`}
      amount={formatMoney(item.amount)}
      footer={
        <Button variant="dark" onClick={askAboutIt}>
          <AskAssistantIcon />
          {t('rec.ask')}
        </Button>
      }
    >
      <DetailSection title={section}>
        <DetailFieldGrid>
          {fields.map((field) => (
            <DetailField key={field.label} {...field} />
          ))}
        </DetailFieldGrid>
      </DetailSection>
    </DetailDrawer>
  )
}
