import type { TextKey } from '../text-key.ts';
import { textKey } from '../text-key.ts';

export type TtsLanguage = 'en' | 'fr' | 'de' | 'es' | 'pt' | 'id' | 'jp' | 'kr';
export type TtsVoiceCategory = 'Standard' | 'Character' | 'Disney' | 'Seasonal' | 'Singing' | 'Other';

export type TtsVoice = {
  /** What the speech service knows the voice by. */
  id: string;
  label: TextKey;
  language: TtsLanguage;
  category: TtsVoiceCategory;
};

const group = (
  language: TtsLanguage,
  category: TtsVoiceCategory,
  voices: readonly (readonly [id: string, label: TextKey])[],
): TtsVoice[] => voices.map(([id, label]) => ({ id, label, language, category }));

/** The voices that chat can be read in, in the order in which they are listed. */
export const TTS_VOICES: readonly TtsVoice[] = [
  ...group('en', 'Standard', [
    ['en_us_001', textKey('US Female 1')],
    ['en_us_002', textKey('US Female 2')],
    ['en_us_006', textKey('US Male 1')],
    ['en_us_007', textKey('US Male 2')],
    ['en_us_009', textKey('US Male 3')],
    ['en_us_010', textKey('US Male 4')],
    ['en_au_001', textKey('AU Female')],
    ['en_au_002', textKey('AU Male')],
    ['en_uk_001', textKey('UK Male 1')],
    ['en_uk_003', textKey('UK Male 2')],
  ]),
  ...group('en', 'Character', [
    ['en_female_makeup', textKey('Makeup Artist')],
    ['en_female_richgirl', textKey('Rich Girl')],
    ['en_male_grinch', textKey('Grinch')],
    ['en_male_deadpool', textKey('Deadpool')],
    ['en_male_jarvis', textKey('Jarvis')],
    ['en_male_ukneighbor', textKey('UK Neighbor')],
    ['en_male_ukbutler', textKey('UK Butler')],
    ['en_male_cupid', textKey('Cupid')],
    ['en_female_grandma', textKey('Grandma')],
    ['en_male_wizard', textKey('Wizard')],
    ['en_male_newsreader', textKey('Newsreader')],
    ['en_female_teacher', textKey('Teacher')],
    ['en_male_coach', textKey('Coach')],
    ['en_female_detective', textKey('Detective')],
    ['en_male_trucker', textKey('Trucker')],
    ['en_female_librarian', textKey('Librarian')],
    ['en_male_auctioneer', textKey('Auctioneer')],
    ['en_female_astronaut', textKey('Astronaut')],
    ['en_male_blacksmith', textKey('Blacksmith')],
  ]),
  ...group('en', 'Disney', [
    ['en_us_ghostface', textKey('Ghostface')],
    ['en_us_chewbacca', textKey('Chewbacca')],
    ['en_us_c3po', textKey('C-3PO')],
    ['en_us_stitch', textKey('Stitch')],
    ['en_us_stormtrooper', textKey('Stormtrooper')],
    ['en_us_rocket', textKey('Rocket')],
    ['en_female_madam_leota', textKey('Madame Leota')],
    ['en_male_ghosthost', textKey('Ghost Host')],
    ['en_male_pirate', textKey('Pirate')],
  ]),
  ...group('en', 'Seasonal', [
    ['en_male_m2_xhxs_m03_christmas', textKey('Christmas')],
    ['en_male_santa_narration', textKey('Santa (Narration)')],
    ['en_male_sing_deep_jingle', textKey('Deep Jingle')],
    ['en_male_santa_effect', textKey('Santa (Effect)')],
    ['en_female_ht_f08_newyear', textKey('New Year')],
    ['en_female_ht_f08_halloween', textKey('Halloween')],
  ]),
  ...group('en', 'Singing', [
    ['en_female_f08_salut_damour', textKey('Alto (Singing)')],
    ['en_male_m03_lobby', textKey('Tenor (Singing)')],
    ['en_female_f08_warmy_breeze', textKey('Warmy Breeze')],
    ['en_male_m03_sunshine_soon', textKey('Sunshine Soon')],
    ['en_female_ht_f08_glorious', textKey('Glorious')],
    ['en_male_sing_funny_it_goes_up', textKey('It Goes Up')],
    ['en_male_m2_xhxs_m03_silly', textKey('Chipmunk')],
    ['en_female_ht_f08_wonderful_world', textKey('Wonderful World')],
    ['en_male_sing_funny_thanksgiving', textKey('Funny Thanksgiving')],
  ]),
  ...group('en', 'Other', [
    ['en_male_narration', textKey('Narration')],
    ['en_male_funny', textKey('Funny')],
    ['en_female_emotional', textKey('Emotional')],
  ]),
  ...group('fr', 'Standard', [
    ['fr_001', textKey('French Male 1')],
    ['fr_002', textKey('French Male 2')],
  ]),
  ...group('de', 'Standard', [
    ['de_001', textKey('German Female')],
    ['de_002', textKey('German Male')],
  ]),
  ...group('es', 'Standard', [
    ['es_002', textKey('Spanish Male')],
    ['es_mx_002', textKey('Spanish (Mexico) Male')],
  ]),
  ...group('pt', 'Standard', [
    ['br_001', textKey('Brazilian Female 1')],
    ['br_003', textKey('Brazilian Female 2')],
    ['br_004', textKey('Brazilian Female 3')],
    ['br_005', textKey('Brazilian Male')],
  ]),
  ...group('pt', 'Character', [
    ['br_female_baker', textKey('Brazilian Baker')],
    ['br_female_reporter', textKey('Brazilian Reporter')],
    ['br_female_gardener', textKey('Brazilian Gardener')],
    ['br_male_fisherman', textKey('Brazilian Fisherman')],
    ['br_male_commentator', textKey('Brazilian Commentator')],
  ]),
  ...group('id', 'Standard', [['id_001', textKey('Indonesian Female')]]),
  ...group('jp', 'Standard', [
    ['jp_001', textKey('Japanese Female 1')],
    ['jp_003', textKey('Japanese Female 2')],
    ['jp_005', textKey('Japanese Female 3')],
    ['jp_006', textKey('Japanese Male')],
  ]),
  ...group('jp', 'Character', [
    ['jp_female_announcer', textKey('Japanese Announcer')],
    ['jp_female_florist', textKey('Japanese Florist')],
    ['jp_female_idol', textKey('Japanese Idol')],
    ['jp_female_innkeeper', textKey('Japanese Innkeeper')],
    ['jp_female_nurse', textKey('Japanese Nurse')],
    ['jp_female_student', textKey('Japanese Student')],
    ['jp_female_shrinemaiden', textKey('Japanese Shrine Maiden')],
    ['jp_female_witch', textKey('Japanese Witch')],
    ['jp_male_butler', textKey('Japanese Butler')],
    ['jp_male_chef', textKey('Japanese Chef')],
    ['jp_male_conductor', textKey('Japanese Train Conductor')],
    ['jp_male_grandpa', textKey('Japanese Grandpa')],
    ['jp_male_ninja', textKey('Japanese Ninja')],
    ['jp_male_professor', textKey('Japanese Professor')],
    ['jp_male_samurai', textKey('Japanese Samurai')],
    ['jp_male_storyteller', textKey('Japanese Storyteller')],
  ]),
  ...group('kr', 'Standard', [
    ['kr_002', textKey('Korean Male 1')],
    ['kr_003', textKey('Korean Female')],
    ['kr_004', textKey('Korean Male 2')],
  ]),
];

export const DEFAULT_TTS_VOICE_ID = 'en_us_002';

/** The voices among which random mode picks, whatever the language. */
export const RANDOM_MODE_VOICE_IDS: readonly string[] = [
  'en_us_ghostface',
  'en_us_stitch',
  'en_us_rocket',
  'en_uk_001',
  'en_uk_003',
  'en_us_001',
  'en_us_002',
  'en_us_006',
  'en_us_007',
  'en_us_009',
  'en_us_010',
];

export const voicesForLanguage = (language: string): TtsVoice[] =>
  TTS_VOICES.filter((voice) => voice.language === language);

const pick = (ids: readonly string[], fallback: string, random: () => number): string =>
  ids[Math.floor(random() * ids.length)] ?? fallback;

export const pickRandomVoiceId = (
  language: string,
  fallback: string = DEFAULT_TTS_VOICE_ID,
  random: () => number = Math.random,
): string =>
  pick(
    voicesForLanguage(language).map((voice) => voice.id),
    fallback,
    random,
  );

export const pickRandomModeVoiceId = (
  fallback: string = DEFAULT_TTS_VOICE_ID,
  random: () => number = Math.random,
): string => pick(RANDOM_MODE_VOICE_IDS, fallback, random);

export const findVoiceById = (voiceId: string): TtsVoice | undefined =>
  TTS_VOICES.find(({ id }) => id === voiceId);
