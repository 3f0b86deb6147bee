/*
 * Shows a list of photos in a PhotoSwipe viewer that is loaded on demand. The viewer opens at once
 * on empty slides; each photo is then fetched by itself and put into the same slides array, as a
 * picture with its size or as a placeholder. On wider screens a row of thumbnails is added. The
 * viewer also ties itself to the step back of the router for as long as it lives.
 */
import type { default as PhotoSwipe, SlideData } from 'photoswipe'
import { onScopeDispose } from 'vue'
import { useDevice } from '@/core/device/useDevice'
import { latest } from '@/core/http/latest'
import { useMessages } from '@/core/i18n/messages'
import { takeStepBack } from '@/core/router/stepBack'
import { imageUrl } from '@/ui/pickers/useImage'
import { cafeSettingsMessages } from '../messages'

/** Loaded with the first photo that is opened. */
const loadViewer = (..._: [photos: readonly string[], index: number]) =>
  Promise.all([import('photoswipe'), import('photoswipe/style.css'), import('./gallery.css')])

/** Opens photos, given by their addresses, over the page; the viewer goes with its component. */
export function useGallery() {
  const { t } = useMessages(cafeSettingsMessages)
  const { tabletUp } = useDevice()
  let viewer: PhotoSwipe | undefined
  // Nothing has been opened yet when this is registered, and perhaps nothing ever will be, hence
  // the optional call.
  onScopeDispose(() => viewer?.destroy())

  return latest(loadViewer, ([{ default: Viewer }], photos, index) => {
    // The viewer reads this very array, so fillSlide can replace an entry later and ask for a
    // redraw.
    const slides: SlideData[] = photos.map(() => ({ html: '' }))
    viewer = new Viewer({
      dataSource: slides,
      index,
      loop: false,
      zoom: false,
      bgOpacity: 0.95,
      closeTitle: t('close'),
      arrowPrevTitle: t('previousPhoto'),
      arrowNextTitle: t('nextPhoto'),
      padding: { top: 56, right: 16, bottom: tabletUp.value ? 120 : 56, left: 16 },
      imageClickAction: 'zoom',
      // A tap on the photo or on its placeholder leaves the viewer open; one on the empty space
      // around them closes it.
      tapAction(this: PhotoSwipe, _, { target }) {
        if (!(target as Element).closest('.pswp__img, .gallery-missing')) this.close()
      },
    })
    // Has to come before init, which is when the viewer fires uiRegister.
    if (tabletUp.value) addThumbnails(viewer, photos)
    // The step back is claimed here, at once; what comes back releases it when the viewer is
    // destroyed in some other way.
    viewer.on('destroy', closeOnStepBack(viewer))
    viewer.init()
    photos.forEach((photo, position) => fillSlide(viewer!, slides, position, photo))
  })
}

/** A viewer that is still opening refuses to close, so it closes as soon as it has opened. */
function closeOnStepBack(viewer: PhotoSwipe): () => void {
  // The claim is released before closing, so a close that has to wait for the opening animation
  // doesn't hold it.
  const end = takeStepBack(() => {
    end()
    if (viewer.opener.isOpening) viewer.on('openingAnimationEnd', () => viewer.close())
    else viewer.close()
  })
  return end
}

const noPicture = '/icons/image-default.svg'
const missing = `<div class="gallery-missing"><img src="${noPicture}" alt=""></div>`

/** The viewer needs a picture's size; one that is late counts as missing until it comes. */
function fillSlide(viewer: PhotoSwipe, slides: SlideData[], position: number, photo: string): void {
  function fill(slide: SlideData) {
    // Whichever comes first stops the timer. A photo that loads after 2000 ms finds the
    // placeholder put there at 1500 ms and replaces it. The timer is declared below, which works
    // because fill runs only from the timer or the image's events.
    clearTimeout(late)
    slides[position] = slide
    if (!viewer.isDestroying) viewer.refreshSlideContent(position)
  }
  const late = setTimeout(() => fill({ html: missing }), 1500)
  const image = new Image()
  image.onload = () =>
    fill({ src: image.src, width: image.naturalWidth, height: image.naturalHeight })
  image.onerror = () => fill({ html: missing })
  image.src = imageUrl(photo)
}

function addThumbnails(viewer: PhotoSwipe, photos: readonly string[]): void {
  viewer.on('uiRegister', () => {
    viewer.ui?.registerElement({
      name: 'thumbnails',
      className: 'gallery-thumbnails',
      appendTo: 'root',
      onInit(row) {
        const buttons = photos.map((photo, position) => {
          const button = document.createElement('button')
          button.type = 'button'
          button.ariaLabel = String(position + 1)
          button.onclick = () => viewer.goTo(position)
          const picture = document.createElement('img')
          picture.onerror = () => {
            // Without this, a default picture that fails to load would call the handler again and
            // again.
            picture.onerror = null
            picture.src = noPicture
          }
          picture.src = imageUrl(photo)
          picture.alt = ''
          button.append(picture)
          return button
        })
        row.append(...buttons)
        viewer.on('change', () => {
          for (const [position, button] of buttons.entries()) {
            button.ariaCurrent = String(position === viewer.currIndex)
          }
        })
      },
    })
  })
}
