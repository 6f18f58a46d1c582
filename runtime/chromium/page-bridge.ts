import '../page/launcher.ts';
