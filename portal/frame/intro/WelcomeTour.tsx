import { useId, useState } from 'react'
import { BrandLogo } from '#core/ui/BrandLogo.tsx'
import { Button } from '#core/ui/Button.tsx'
import { dialogClasses } from '#core/ui/dialogClasses.ts'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { ArrowLeftIcon, ArrowRightIcon, CheckIcon } from '#locale/brivokUiIcons.ts'
import { commonTexts } from '#locale/texts/common.ts'
import { welcomeTexts } from '#locale/texts/welcome.ts'
import { useTexts } from '#locale/translate.ts'
import { ExampleRequest } from './ExampleRequest.tsx'
import { WELCOME_STEPS } from './welcomeSteps.ts'

function StepDots({ current, onChoose }: { current: number; onChoose(step: number): void }) {
  const t = useTexts(welcomeTexts)
  return (
    <nav aria-label={t('tour.pasos')} className="mt-3 -mb-2 flex justify-center">
      {WELCOME_STEPS.map(({ es }, step) => (
        <button
          key={es.title}
          type="button"
          aria-label={t('tour.paso', { n: step + 1 })}
          aria-current={step === current && 'step'}
          onClick={() => onChoose(step)}
          className="rounded-full p-2.25 -outline-offset-2"
        >
          <span
            className={`block h-1.5 rounded-full transition-all ${step === current ? 'w-5 bg-accent' : 'w-1.5 bg-ink/20'}`}
          />
        </button>
      ))}
    </nav>
  )
}

/** Introduces a new user to the portal in a few steps. Closing the tour in any way finishes it. */
export function WelcomeTour({ onDone }: { onDone(): void }) {
  const t = useTexts(commonTexts, welcomeTexts)
  const [step, setStep] = useState(0)
  const bodyId = useId()
  const { Icon, [t.language]: texts } = WELCOME_STEPS[step] ?? WELCOME_STEPS[0]
  const isLast = step === WELCOME_STEPS.length - 1

  const footer = (
    <>
      <Button variant="ghost" onClick={onDone} className="mr-auto -ml-3.5 text-muted">
        {t('tour.omitir')}
      </Button>
      {step > 0 && (
        <Button aria-label={t('c.atras')} onClick={() => setStep(step - 1)} className="w-9 px-0">
          <ArrowLeftIcon />
        </Button>
      )}
      <button type="button" onClick={isLast ? onDone : () => setStep(step + 1)} className={dialogClasses.primary}>
        {t(isLast ? 'tour.empezar' : 'tour.siguiente')}
        {!isLast && <ArrowRightIcon />}
      </button>
    </>
  )

  return (
    <Dialog
      title={t('tour.titulo')}
      icon={<BrandLogo size={25} />}
      closeLabel={t('tour.cerrar')}
      aria-describedby={bodyId}
      onClose={onDone}
      footer={footer}
    >
      {/* As high as the longest step, so that the buttons stay under the pointer. */}
      <div aria-live="polite" className="min-h-68 max-sm:min-h-92">
        <div className="flex items-center gap-3.5">
          <span className="grid size-11 shrink-0 place-items-center rounded-[14px] bg-accent-soft text-accent">
            <Icon className="size-5.5" />
          </span>
          <div>
            <p className="text-caption text-muted">{t('tour.avance', { n: step + 1, total: WELCOME_STEPS.length })}</p>
            <h3 className="text-heading">{texts.title}</h3>
          </div>
        </div>
        <p id={bodyId} className="mt-4 text-reading">
          {texts.body}
        </p>
        <ExampleRequest heading={t('tour.ejemplo')}>“{texts.example}”</ExampleRequest>
        <ul className="mt-4 flex flex-wrap gap-x-4 gap-y-1.5 text-compact text-muted empty:hidden">
          {texts.tags.map((tag) => (
            <li key={tag} className="flex items-center gap-1.5">
              <CheckIcon className="size-3.5 text-accent" />
              {tag}
            </li>
          ))}
        </ul>
      </div>
      <StepDots current={step} onChoose={setStep} />
    </Dialog>
  )
}
