import { useState } from 'react'
import { useNavigate } from 'react-router'
import { apiClient } from '#core/api/apiClient.ts'
import type { LearnedFormat } from '#core/api/knowledgeRecords.ts'
import { ActionButton } from '#core/ui/Button.tsx'
import { closeSettings } from '#kit/navStore.ts'
import { ChatBubbleOvalLeftIcon, ChevronLeftIcon, CodeIcon, UsersIcon } from '#locale/brivokUiIcons.ts'
import { memoryTexts } from '#locale/texts/memory.ts'
import { useTexts } from '#locale/translate.ts'
import { ProgramActions, ProgramCode } from '../../parts/WrittenProgram.tsx'
import { FormatHeading } from './FormatHeading.tsx'
import { LearnedFormatPreview } from './LearnedFormatPreview.tsx'

export function FormatDetail({
  format,
  isAdmin,
  onBack,
}: {
  format: LearnedFormat
  isAdmin: boolean
  onBack: () => void
}) {
  const t = useTexts(memoryTexts)
  const navigate = useNavigate()
  const [showsCode, setShowsCode] = useState(false)
  const isOwn = format.alcance === 'usuario'

  function continueInChat() {
    closeSettings()
    void navigate('/', { state: { prompt: t('gal.prompt', { name: format.nombre }) } })
  }

  return (
    <div className="flex flex-col gap-4">
      <ActionButton variant="ghost" autoFocus onClick={onBack} className="-mt-2 -ml-3 self-start text-muted">
        <ChevronLeftIcon />
        {t('gal.back')}
      </ActionButton>
      <FormatHeading format={format} title={format.descripcion} detailed />
      <div className="flex flex-col gap-1.5">
        <p className="text-muted text-note">{t('gal.showing')}</p>
        <LearnedFormatPreview format={format} detailed />
      </div>
      <div className="flex flex-wrap gap-2">
        <ActionButton variant="dark" onClick={continueInChat}>
          <ChatBubbleOvalLeftIcon />
          {t('gal.use')}
        </ActionButton>
        <ActionButton aria-expanded={showsCode} onClick={() => setShowsCode(!showsCode)}>
          <CodeIcon />
          {t(showsCode ? 'gal.hide_code' : 'gal.code')}
        </ActionButton>
      </div>
      {showsCode && <ProgramCode label={t('mem.code_of', { name: format.nombre })} code={format.codigo} />}
      {(isOwn || isAdmin) && (
        <div className="flex flex-col gap-3 border-line border-t pt-4">
          <ProgramActions
            program={format}
            labels={{
              pause: t('gal.deactivate'),
              activate: t('gal.activate'),
              previousVersion: t('gal.back_ver'),
              delete: t('gal.delete'),
              deleteQuestion: `${t('gal.delete_q')} “${format.descripcion}”?`,
            }}
            update={(change) => apiClient.updateFormat(format, change)}
            refresh={['memory']}
            renderMoreButtons={(run, busy) =>
              isOwn && (
                <ActionButton
                  aria-disabled={busy}
                  onClick={() => run(() => apiClient.updateFormat(format, { compartir: true }))}
                >
                  <UsersIcon />
                  {t('gal.share')}
                </ActionButton>
              )
            }
          />
        </div>
      )}
    </div>
  )
}
