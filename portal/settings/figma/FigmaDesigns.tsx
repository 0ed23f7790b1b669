import { useQuery } from '@tanstack/react-query'
import { type FormEvent, useState } from 'react'
import { useCan } from '#core/access.ts'
import { apiClient } from '#core/api/apiClient.ts'
import type { FigmaDesign } from '#core/api/linkedServices.ts'
import { safeImageSource, safeWebUrl } from '#core/safeUrls.ts'
import { ActionButton, Button, buttonVariants, IconButton } from '#core/ui/Button.tsx'
import { confirmDialog } from '#kit/dialogs/confirmDialog.ts'
import { downloadFile } from '#kit/download.ts'
import { Field } from '#kit/fields/Field.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { useDraft } from '#kit/fields/useDraft.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { DownloadIcon, OpenExternalIcon, PlusIcon, TrashIcon } from '#locale/brivokUiIcons.ts'
import { figmaTexts } from '#locale/texts/figma.ts'
import { useTexts } from '#locale/translate.ts'
import { PaneRows } from '../parts/PaneRows.tsx'
import { LoadingText, SMALL_STATE } from '../parts/smallStates.tsx'
import type { FigmaActions } from './useFigmaAccount.ts'
import { useFigmaQuery } from './useFigmaQuery.ts'

type Props = FigmaActions & { designs: FigmaDesign[] }

function NewDesignForm({ designs, run, busy }: Props) {
  const t = useTexts(figmaTexts)
  const { values, field, reset } = useDraft({ link: '' }, { name: 'figma-diseño' })
  const { link } = values

  async function add(event: FormEvent) {
    event.preventDefault()
    if (await run(() => apiClient.addFigmaDesign(link, designs))) reset()
  }

  return (
    <form onSubmit={add}>
      <Field label={t('figma.choose')} hint={t('figma.choose_hint')}>
        <div className="flex gap-2 max-sm:flex-col">
          <TextInput
            type="url"
            required
            maxLength={2000}
            placeholder="https://www.figma.com/design/…"
            {...field('link')}
          />
          <Button type="submit" aria-disabled={busy || !link.trim()}>
            <PlusIcon />
            {t('figma.add')}
          </Button>
        </div>
      </Field>
    </form>
  )
}

function DesignPreview({ design: { id, name }, run, busy }: FigmaActions & { design: FigmaDesign }) {
  const t = useTexts(figmaTexts)
  const can = useCan()
  const [, username, org] = useFigmaQuery().queryKey
  const query = useQuery({
    queryKey: ['figma', username, org, 'preview', id] as const,
    queryFn: () => apiClient.previewFigmaDesign(id),
    retry: false,
  })
  const download = (reference: string, format: 'svg' | 'pdf') =>
    run(async () => downloadFile((await apiClient.exportFigma(reference, format)).descarga, `${name}.${format}`))

  return (
    <ScreenState query={query} loading={<LoadingText>{t('figma.preparing')}</LoadingText>} className={SMALL_STATE}>
      {({ preview, fonts, reference }) => {
        const families = [...new Set(fonts?.map(({ family }) => family).filter(Boolean))]
        return (
          <>
            {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it */}
            <section aria-label={name} tabIndex={0} className="max-h-80 overflow-auto rounded-control bg-soft p-3">
              <img
                // Also accept a web URL, because Figma serves the images from its own hosts.
                src={safeImageSource(preview) ?? safeWebUrl(preview, { secureOnly: true })}
                alt={name}
                className="mx-auto max-w-full"
              />
            </section>
            <p className="text-muted text-note">
              {t('figma.fonts', { fonts: families.join(', ') || t('figma.no_text') })}
            </p>
            {can('exportar') && (
              <div className="flex gap-2">
                <ActionButton aria-disabled={busy} onClick={() => download(reference, 'svg')}>
                  <DownloadIcon />
                  {t('figma.vector')}
                </ActionButton>
                <ActionButton aria-disabled={busy} onClick={() => download(reference, 'pdf')}>
                  PDF
                </ActionButton>
              </div>
            )}
          </>
        )
      }}
    </ScreenState>
  )
}

export function FigmaDesigns({ designs, ...actions }: Props) {
  const t = useTexts(figmaTexts)
  const mayChange = useCan()('conexiones')
  const [opened, setOpened] = useState<string>()

  async function remove({ id }: FigmaDesign) {
    const dialog = { title: t('figma.remove'), message: t('figma.remove_q'), confirm: t('figma.remove_yes') }
    if (!actions.busy && (await confirmDialog(dialog))) await actions.run(() => apiClient.removeFigmaDesign(id))
  }

  return (
    <>
      {mayChange && <NewDesignForm designs={designs} {...actions} />}
      <PaneRows>
        {designs.map((design) => {
          const { id, name } = design
          const url = safeWebUrl(design.url)
          return (
            <li key={id} className="flex flex-col gap-3 py-2.5">
              <div className="flex items-center gap-1">
                <button
                  type="button"
                  aria-expanded={opened === id}
                  onClick={() => setOpened(opened === id ? undefined : id)}
                  className="wrap-anywhere min-w-0 flex-1 rounded-compact text-left"
                >
                  <span className="block font-semibold text-compact">{name}</span>
                  <span className="text-accent text-note">{t('figma.view')}</span>
                </button>
                {url && (
                  <a
                    href={url}
                    target="_blank"
                    rel="noreferrer"
                    aria-label={t('figma.open')}
                    title={t('figma.open')}
                    className={buttonVariants({ variant: 'ghost', size: 'icon', className: 'text-muted' })}
                  >
                    <OpenExternalIcon />
                  </a>
                )}
                {mayChange && (
                  <IconButton
                    label={t('figma.remove')}
                    title={t('figma.remove')}
                    aria-disabled={actions.busy}
                    onClick={() => remove(design)}
                  >
                    <TrashIcon />
                  </IconButton>
                )}
              </div>
              {opened === id && <DesignPreview design={design} {...actions} />}
            </li>
          )
        })}
      </PaneRows>
    </>
  )
}
