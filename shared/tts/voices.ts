export type TtsLanguage = 'en' | 'fr' | 'de' | 'es' | 'pt' | 'id' | 'jp' | 'kr';
export type TtsVoiceCategory = 'Standard' | 'Character' | 'Disney' | 'Seasonal' | 'Singing' | 'Other';

export type TtsVoice = {
  /** What the speech service knows the voice by. */
  id: string;
  label: string;
  language: TtsLanguage;
  category: TtsVoiceCategory;
};

const group = (
  language: TtsLanguage,
  category: TtsVoiceCategory,
  voices: readonly (readonly [id: string, label: string])[],
): TtsVoice[] => voices.map(([id, label]) => ({ id, label, language, category }));

/** The voices that chat can be read in, in the order in which they are listed. */
export const TTS_VOICES: readonly TtsVoice[] = [
  ...group('en', 'Standard', [
    ['en_us_001', 'US Female 1'],
    ['en_us_002', 'US Female 2'],
    ['en_us_006', 'US Male 1'],
    ['en_us_007', 'US Male 2'],
    ['en_us_009', 'US Male 3'],
    ['en_us_010', 'US Male 4'],
    ['en_au_001', 'AU Female'],
    ['en_au_002', 'AU Male'],
    ['en_uk_001', 'UK Male 1'],
    ['en_uk_003', 'UK Male 2'],
  ]),
  ...group('en', 'Character', [
    ['en_female_makeup', 'Makeup Artist'],
    ['en_female_richgirl', 'Rich Girl'],
    ['en_male_grinch', 'Grinch'],
    ['en_male_deadpool', 'Deadpool'],
    ['en_male_jarvis', 'Jarvis'],
    ['en_male_ukneighbor', 'UK Neighbor'],
    ['en_male_ukbutler', 'UK Butler'],
    ['en_male_cupid', 'Cupid'],
    ['en_female_grandma', 'Grandma'],
    ['en_male_wizard', 'Wizard'],
    ['en_male_newsreader', 'Newsreader'],
    ['en_female_teacher', 'Teacher'],
    ['en_male_coach', 'Coach'],
    ['en_female_detective', 'Detective'],
    ['en_male_trucker', 'Trucker'],
    ['en_female_librarian', 'Librarian'],
    ['en_male_auctioneer', 'Auctioneer'],
    ['en_female_astronaut', 'Astronaut'],
    ['en_male_blacksmith', 'Blacksmith'],
  ]),
  ...group('en', 'Disney', [
    ['en_us_ghostface', 'Ghostface'],
    ['en_us_chewbacca', 'Chewbacca'],
    ['en_us_c3po', 'C-3PO'],
    ['en_us_stitch', 'Stitch'],
    ['en_us_stormtrooper', 'Stormtrooper'],
    ['en_us_rocket', 'Rocket'],
    ['en_female_madam_leota', 'Madame Leota'],
    ['en_male_ghosthost', 'Ghost Host'],
    ['en_male_pirate', 'Pirate'],
  ]),
  ...group('en', 'Seasonal', [
    ['en_male_m2_xhxs_m03_christmas', 'Christmas'],
    ['en_male_santa_narration', 'Santa (Narration)'],
    ['en_male_sing_deep_jingle', 'Deep Jingle'],
    ['en_male_santa_effect', 'Santa (Effect)'],
    ['en_female_ht_f08_newyear', 'New Year'],
    ['en_female_ht_f08_halloween', 'Halloween'],
  ]),
  ...group('en', 'Singing', [
    ['en_female_f08_salut_damour', 'Alto (Singing)'],
    ['en_male_m03_lobby', 'Tenor (Singing)'],
    ['en_female_f08_warmy_breeze', 'Warmy Breeze'],
    ['en_male_m03_sunshine_soon', 'Sunshine Soon'],
    ['en_female_ht_f08_glorious', 'Glorious'],
    ['en_male_sing_funny_it_goes_up', 'It Goes Up'],
    ['en_male_m2_xhxs_m03_silly', 'Chipmunk'],
    ['en_female_ht_f08_wonderful_world', 'Wonderful World'],
    ['en_male_sing_funny_thanksgiving', 'Funny Thanksgiving'],
  ]),
  ...group('en', 'Other', [
    ['en_male_narration', 'Narration'],
    ['en_male_funny', 'Funny'],
    ['en_female_emotional', 'Emotional'],
  ]),
  ...group('fr', 'Standard', [
    ['fr_001', 'French Male 1'],
    ['fr_002', 'French Male 2'],
  ]),
  ...group('de', 'Standard', [
    ['de_001', 'German Female'],
    ['de_002', 'German Male'],
  ]),
  ...group('es', 'Standard', [
    ['es_002', 'Spanish Male'],
    ['es_mx_002', 'Spanish (Mexico) Male'],
  ]),
  ...group('pt', 'Standard', [
    ['br_001', 'Brazilian Female 1'],
    ['br_003', 'Brazilian Female 2'],
    ['br_004', 'Brazilian Female 3'],
    ['br_005', 'Brazilian Male'],
  ]),
  ...group('pt', 'Character', [
    ['br_female_baker', 'Brazilian Baker'],
    ['br_female_reporter', 'Brazilian Reporter'],
    ['br_female_gardener', 'Brazilian Gardener'],
    ['br_male_fisherman', 'Brazilian Fisherman'],
    ['br_male_commentator', 'Brazilian Commentator'],
  ]),
  ...group('id', 'Standard', [['id_001', 'Indonesian Female']]),
  ...group('jp', 'Standard', [
    ['jp_001', 'Japanese Female 1'],
    ['jp_003', 'Japanese Female 2'],
    ['jp_005', 'Japanese Female 3'],
    ['jp_006', 'Japanese Male'],
  ]),
  ...group('jp', 'Character', [
    ['jp_female_announcer', 'Japanese Announcer'],
    ['jp_female_florist', 'Japanese Florist'],
    ['jp_female_idol', 'Japanese Idol'],
    ['jp_female_innkeeper', 'Japanese Innkeeper'],
    ['jp_female_nurse', 'Japanese Nurse'],
    ['jp_female_student', 'Japanese Student'],
    ['jp_female_shrinemaiden', 'Japanese Shrine Maiden'],
    ['jp_female_witch', 'Japanese Witch'],
    ['jp_male_butler', 'Japanese Butler'],
    ['jp_male_chef', 'Japanese Chef'],
    ['jp_male_conductor', 'Japanese Train Conductor'],
    ['jp_male_grandpa', 'Japanese Grandpa'],
    ['jp_male_ninja', 'Japanese Ninja'],
    ['jp_male_professor', 'Japanese Professor'],
    ['jp_male_samurai', 'Japanese Samurai'],
    ['jp_male_storyteller', 'Japanese Storyteller'],
  ]),
  ...group('kr', 'Standard', [
    ['kr_002', 'Korean Male 1'],
    ['kr_003', 'Korean Female'],
    ['kr_004', 'Korean Male 2'],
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
