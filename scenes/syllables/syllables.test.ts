/*
 * Checks the syllable marks against word lists in seven languages, and that a play is marked only
 * where it may be. In the lists a middle dot stands for each expected break. The tests strip the
 * dots, mark the plain words and make the soft hyphens visible as dots again, so that result and
 * list can be compared as they are. A language has to be loaded before its marking function is
 * used.
 */
import { expect, test } from 'vitest';
import type { LuckyPlayMessage } from '#shared/lucky/play-message.ts';
import { SOFT_HYPHEN } from '#shared/text-breaks.ts';
import { markPlay } from './stage-texts.ts';
import { loadSyllables, syllablesOf } from './syllables.ts';

/**
 * Soft hyphens are invisible in a failure message, so they are shown as the dots of the lists.
 */
const shown = (text: string) => text.replaceAll(SOFT_HYPHEN, '·');

/** Every break was looked up or checked by hand. */
const CHECKED = {
  en: `
    Light·ning Thun·der·storm In·vis·i·bil·i·ty Every·body Grand·moth·er Body·guard As·tro·naut
    Wind·screen Mush·rooms Mos·qui·toes Pas·sen·ger Ex·plod·ing In·spec·tor Con·tain·er Con·fet·ti
    Meat·balls Snow·balls Tele·port Chal·lenge Live·stream Jump·scare Re·spawn Night·mare Up·side-Down
    Su·per·cal·ifrag·ilis·tic Every·thing Grav·i·ta·tion Mon·sters Zom·bies Sur·prise Fire·works`,
  de: `
    Über·ra·schungs·feu·er·werk Schwer·kraft·um·keh·rung Tik·Tok-Chal·lenge T-Shirt-Ver·lo·sung
    Don·ner·wet·ter·be·schwö·rung Mons·ter·be·schwö·rung Wind·schutz·schei·be Mö·wen·kö·nig
    Ar·ti·scho·cken·re·gen Fuß·ball·mann·schaft Hoch·zeits·ge·sell·schaft Me·teo·ri·ten·schau·er
    Zu·falls·punk·te Bü·ro·klam·mer Zau·ber·künst·ler Extra·leben Nacht·schwes·ter
    Re·stau·rant·kri·ti·ker Punk·te·an·teil De·cken·ven·ti·la·tor Strom·aus·fall Hei·mat·in·sel
    Waf·fen·wech·sel Tau·ben·schwarm Zie·gen·ge·he·ge durch·ein·an·der·brin·gen
    Ge·schwin·dig·keits·rausch Un·sicht·bar·keit Re·spawn Jump·scare Zom·bie·apo·ka·lyp·se`,
  fr: `
    ra·vi·taille·ment sup·plé·men·taire l'au·ber·gine d'en·clumes l'in·fir·mière gre·nouilles
    cham·pi·gnons té·lé·por·ter ac·cé·lé·rer pro·prié·taire ins·tan·ta·née éclair ci·trouille ré·tré·cir
    ré·ser·voir cou·ron·ner ap·pa·ri·tion dé·clen·cher spec·ta·teur mous·tiques in·vi·sibles
    tem·pé·ra·ture s'ac·crou·pir feux d'ar·ti·fice trem·ble·ment ex·plo·sion ren·ver·se·ment
    apo·ca·lypse gra·vi·té in·vin·ci·bi·li·té`,
  es: `
    ca·rre·te·ra guar·da·es·pal·das te·le·trans·por·tar cham·pi·ño·nes be·ren·je·nas res·ba·la·di·zos
    me·teo·ri·tos pa·ra·bri·sas ve·lo·ci·dad gas·tro·nó·mi·co des·en·fo·car ex·plo·si·vos os·cu·re·cer
    ca·la·ba·ci·nes ju·ga·do·res ce·bo·lla pe·rros llu·via ven·ti·la·dor re·gis·tra·do·ra ins·tan·tá·nea
    tem·blo·ro·sas al·ca·cho·fas in·ter·cam·biar in·vi·si·bles te·rre·mo·to re·lám·pa·go
    in·ven·ci·bi·li·dad mur·cié·la·gos des·apa·re·cer apo·ca·lip·sis`,
  pt: `
    te·le·trans·por·tar es·cor·re·ga·dio guar·da-cos·tas me·te·o·ro·ló·gi·co ma·la·gue·tas
    ins·tan·tâ·nea pra·te·lei·ras ex·plo·si·vos co·zi·nhei·ro co·gu·me·los ve·lo·ci·da·de pas·sa·gei·ro
    re·car·re·gar car·ro en·fer·mei·ra ca·ran·gue·jo res·tau·ran·te in·vi·sí·veis trans·for·mar
    mo·to·ris·ta ca·na·li·za·dor be·rin·ge·las con·ge·la·dos tem·pes·ta·de mu·ni·ção re·lâm·pa·go
    ter·ra·mo·to in·ven·ci·bi·li·da·de mor·ce·gos de·sa·pa·re·cer apo·ca·lip·se`,
  it: `
    te·le·tra·spor·ta dell'astro·nau·ta all'in·fer·mie·ra pa·ra·brez·za stac·cio·na·ta me·lan·za·ne
    pre·sti·gia·to·re rim·pic·cio·li·sci ac·car·toc·cia·lo esplo·sio·ne ri·sto·ran·te pa·vi·men·to
    gam·be·ret·ti in·ve·sti·ga·to·re sci·vo·lo·so cor·ri·do·ri pe·pe·ron·ci·no pro·sciut·to zan·za·re
    scor·cia·to·ia tem·pe·ra·tu·ra co·rian·do·li istan·ta·nea gab·bia·ni ful·mi·ne ter·re·mo·to
    in·vin·ci·bi·li·tà pi·pi·strel·li scom·pa·ri·re apo·ca·lis·se gra·vi·tà`,
  ro: `
    te·le·por·tea·ză as·tro·naut ac·ce·le·rea·ză ca·ra·ca·ti·ță in·di·ca·to·rul scur·tă·tu·ră
    îm·bu·nă·tă·ți·rea în·ce·ti·neș·te pes·că·ru·șii monștri zombi în·ghe·țați alu·ne·coa·se
    tem·pe·ra·tu·ra ven·ti·la·to·rul ciu·perci broaș·te·lor stră·lu·cesc me·teo·riți ex·plo·dea·ză
    fe·reas·tră trans·port oas·peți ochi lupi gra·vi·ta·ția cu·tre·mur ful·ger in·vi·zi·bi·li·ta·te
    dis·pa·ri·ție apo·ca·lip·să`,
} as const;

// One test for each language, named after its key in CHECKED.
test.each(Object.entries(CHECKED))(
  'words are marked between the syllables of "%s"',
  async (language, checked) => {
    // Object.entries gives its keys as plain strings; the cast brings back the language codes.
    const locale = language as keyof typeof CHECKED;
    // Awaited first because syllablesOf hands back its function at once and cannot wait for the
    // data itself.
    await loadSyllables(locale);
    const mark = syllablesOf(locale);
    // Splits at spaces and line breaks only, so "Up·side-Down" and "l'au·ber·gine" are each tested
    // as one word.
    const words = checked.trim().split(/\s+/);
    // "Light·ning" becomes "Lightning", the form in which a text arrives.
    const plain = words.map((word) => word.replace(/·/g, ''));
    // Compares whole lists, so a break too many fails like one that is lacking. Words listed
    // without a dot, such as "éclair" or "ochi", must stay unbroken.
    expect(plain.map((word) => shown(mark(word)))).toEqual(words);
    // Covers two rules at once: capitals break where small letters do, and marking a marked text
    // adds nothing. Upper case may lengthen a word: "Fuß·ball·mann·schaft" is expected as
    // "FUSS·BALL·MANN·SCHAFT".
    expect(plain.map((word) => shown(mark(mark(word.toUpperCase()))))).toEqual(
      words.map((word) => word.toUpperCase()),
    );
  },
);

// The same word stands in the label and in the attribution. It breaks in the first, so its staying
// whole in the second shows that markPlay leaves that field alone, not that the word has no
// breaks.
test('a play’s labels and title may be broken, a viewer’s name never', async () => {
  await loadSyllables('de');
  // Holds only the fields this test needs, hence the cast through unknown.
  const play = {
    items: [{ label: 'Donnerwetter' }],
    strings: { plateTitle: 'Glücksrad', attribution: 'Gedreht von Donnerwetter' },
  } as unknown as LuckyPlayMessage;
  const { items, strings } = markPlay(play, syllablesOf('de'));
  // A text that is missing becomes an empty string and fails the comparison, instead of throwing
  // in `shown`.
  expect([items[0]?.label, strings.plateTitle, strings.attribution].map((text) => shown(text ?? ''))).toEqual(
    ['Don·ner·wet·ter', 'Glücks·rad', 'Gedreht von Donnerwetter'],
  );
});
