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

/** Resolves as soon as it is known whether there is a profile: what waits for it must not wait for ever. */
export const answered = firstAnswer.promise

/** The profile of the logged user, or null until it is loaded. */
export const getUser = () => profile.value

/** True while the last load has failed and no profile is there: the shells then offer a way on. */
export const isMissing = () => failed.value && !profile.value

export async function update() {
  failed.value = false
  try {
    const user = await getOwnProfile()
    keep(user)
    firstLoad.resolve(user)
  }
  catch (error) {
    failed.value = true
    throw error
  }
  finally {
    firstAnswer.resolve()
  }
}

/** Takes over what the server has stored of the own profile. */
function keep(user: User) {
  profile.value = user
  if (user.language) setCurrent(user.language)
}

/** Notes the chosen language in the profile, and gives the profile to save; there may be none yet. */
export function keepLanguage(language: Language): User | null {
  if (profile.value) profile.value = { ...profile.value, language }
  return profile.value
}
