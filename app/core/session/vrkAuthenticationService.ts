import type { User } from '../organisation/records'
import type { Language } from '../records'
import { shallowRef } from 'vue'
import { withResolvers } from '../browsers'
import { getOwnProfile } from '../organisation/UsersService'
import { setCurrent } from '../texts/translationsService'

const profile = shallowRef<User | null>(null)
const failed = shallowRef(false)
const firstLoad = withResolvers<User>()
const firstAnswer = withResolvers<void>()

/** Resolves at the first successful load of the profile; never fails. */
export const ready = firstLoad.promise

/** Resolves after the first attempt to load the profile, even if it fails. */
export const answered = firstAnswer.promise

/** The profile of the logged user, or null until it is loaded. */
export const getUser = () => profile.value

/** True if the profile couldn't be loaded; the shells then offer to retry or log out. */
export const isMissing = () => failed.value && !profile.value

export async function update() {
  failed.value = false
  try {
    const user = await getOwnProfile()
    setProfile(user)
    firstLoad.resolve(user)
  } catch (error) {
    failed.value = true
    throw error
  } finally {
    firstAnswer.resolve()
  }
}

/** Stores the loaded profile and applies its language. */
function setProfile(user: User) {
  profile.value = user
  if (user.language) setCurrent(user.language)
}

/** Sets the language in the local profile. */
export function keepLanguage(language: Language) {
  if (profile.value) profile.value = { ...profile.value, language }
}
